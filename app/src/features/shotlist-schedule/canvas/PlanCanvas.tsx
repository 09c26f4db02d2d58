import { Check, Grid3x3, Magnet, Maximize, Minus, Plus, Undo2 } from 'lucide-react'
import { type KeyboardEvent, memo, type ReactNode, useEffect, useRef } from 'react'
import { formatDistance, rulerOf } from '@/data/preproduction/floorplan'
import { useTranslation } from '@/i18n'
import { Button, IconButton } from '@/shared/components'
import { isEditableTarget } from '@/shared/utils/isEditableTarget'
import { formatPercent } from '@/shared/utils/quantity'
import { NodeMenu } from './NodeMenu'
import { NumberValue } from './panel/NumberValue'
import type { PlanEditorState } from './usePlanEditor'

interface PlanCanvasProps {
  editor: PlanEditorState
  /** What floats at the edges of the drawing. */
  children?: ReactNode
}

const arrows: Record<string, [number, number]> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
}

/** The drawing, for hands, keys and screen readers. */
export function PlanCanvas({ editor, children }: PlanCanvasProps) {
  const { t } = useTranslation()
  const { tool, choose, select, selected, single, gestures, walls, stage, content, menu, setMenu, ppm } =
    editor
  const handleKey = (event: KeyboardEvent) => {
    if (isEditableTarget(event) || event.ctrlKey || event.metaKey || event.altKey) return
    const target = event.target as Element
    // Menus have keys of their own, and so have buttons.
    if (!event.currentTarget.contains(target)) return
    if (event.key === 'Enter' && target.closest('[role="toolbar"], .plan-zoom, .plan-heights')) return
    const step = arrows[event.key]
    if (event.key === 'Escape') {
      choose('select')
      select([])
    } else if (single && (event.key === 'ContextMenu' || (event.shiftKey && event.key === 'F10'))) {
      const { scale, panX, panY } = stage.motion.view
      setMenu({ at: { x: single.x * scale + panX, y: single.y * scale + panY }, id: single.id })
    } else if (event.key === 'Enter' && walls.count) walls.finish()
    else if (event.key === 'Enter' && single) {
      const plan = event.currentTarget.closest('.floor-plan')
      plan
        ?.querySelector<HTMLElement>(':is(.plan-panel, .plan-sheet) :is(input, button, [tabindex])')
        ?.focus()
    } else if (event.key === 'Backspace' && walls.count) walls.takeBack()
    else if (event.key === 'Delete' || event.key === 'Backspace') editor.remove()
    else if (event.key === '+') editor.zoom(1.2)
    else if (event.key === '-') editor.zoom(1 / 1.2)
    else if (event.key === '0') stage.fit()
    else if (step && selected.size) {
      const by = (event.shiftKey ? 1 : 0.1) * ppm
      editor.nudge(step[0] * by, step[1] * by)
    } else if (event.key !== ' ' || target !== stage.canvas.current) return
    event.preventDefault()
  }
  const asked = menu && content.nodes.find(({ id }) => id === menu.id)
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the list below names what stands there, and takes the keys
    <div className={`stage is-${tool}`} onKeyDown={handleKey}>
      <canvas
        ref={stage.canvas}
        tabIndex={-1}
        onPointerDown={(event) => {
          // Keys belong to the drawing from now on.
          event.currentTarget.focus({ preventScroll: true })
          gestures.handleDown(event)
        }}
        onPointerMove={gestures.handleMove}
        onPointerUp={gestures.handleUp}
        onPointerCancel={gestures.handleUp}
        onDoubleClick={walls.finish}
        onContextMenu={gestures.handleContextMenu}
      />
      {asked && <NodeMenu key={asked.id} at={menu.at} node={asked} editor={editor} />}
      <ul className="sr-only" aria-label={t('plan.content', 'On this plan')}>
        {content.nodes.map((node) => (
          <ThingEntry
            key={node.id}
            id={node.id}
            label={content.labels.get(node.id)}
            isChosen={selected.has(node.id)}
            onSelect={select}
          />
        ))}
      </ul>
      {children}
      {walls.count > 0 && <WallBar editor={editor} />}
    </div>
  )
}

interface ThingEntryProps {
  id: string
  label?: string
  isChosen: boolean
  onSelect: (ids: string[]) => void
}

/** One thing for keys and screen readers; moving another one does not render it again. */
const ThingEntry = memo(function ThingEntry({ id, label, isChosen, onSelect }: ThingEntryProps) {
  return (
    <li>
      <button type="button" aria-pressed={isChosen} onFocus={() => onSelect([id])}>
        {label}
      </button>
    </li>
  )
})

/** Ends a line of walls, takes its last corner back, or makes the last wall as long as it was measured. */
function WallBar({ editor: { walls } }: { editor: PlanEditorState }) {
  const { t } = useTranslation()
  return (
    <div className="wall-bar" role="toolbar" aria-label={t('plan.tools.wall', 'Walls, corner by corner')}>
      <IconButton
        icon={Undo2}
        label={t('plan.lastCorner', 'Take the last corner back')}
        onClick={walls.takeBack}
      />
      {walls.count > 1 && (
        <NumberValue
          key={walls.count}
          isCompact
          label={t('plan.wallLength', 'Length of this wall')}
          unit="m"
          value={walls.length()}
          onChange={(metres) => metres && walls.setLength(metres)}
        />
      )}
      <Button variant="primary" icon={Check} onClick={walls.finish}>
        {t('plan.finishWalls', 'Done')}
      </Button>
    </div>
  )
}

/** Scale, grid and zoom. The figures change with each frame of a pinch: React need not hear of it. */
export function PlanZoom({ editor }: { editor: PlanEditorState }) {
  const { t, locale } = useTranslation()
  const { stage, look, setLook, snapsToGrid, setSnapsToGrid, ppm, canEdit } = editor
  const percent = useRef<HTMLSpanElement>(null)
  const ruler = useRef<HTMLElement>(null)
  useEffect(() => {
    const show = ({ view }: typeof stage.motion) => {
      const { metres, pixels } = rulerOf(view.scale, ppm)
      if (percent.current) percent.current.textContent = formatPercent(Math.round(view.scale * 100))
      if (!ruler.current) return
      ruler.current.style.width = `${pixels}px`
      ruler.current.textContent = formatDistance(metres * ppm, ppm, locale, metres < 1 ? 2 : 0)
    }
    show(stage.motion)
    return stage.subscribe(show)
  }, [stage, ppm, locale])
  return (
    <div className="plan-zoom">
      <i ref={ruler} className="ruler" />
      <div>
        <IconButton
          icon={Grid3x3}
          label={look.hasGrid ? t('plan.hideGrid', 'Hide Grid') : t('plan.showGrid', 'Show Grid')}
          pressed={look.hasGrid}
          onClick={() => setLook({ ...look, hasGrid: !look.hasGrid })}
        />
        {canEdit && (
          <IconButton
            icon={Magnet}
            label={snapsToGrid ? t('plan.snapOff', 'Snap Off') : t('plan.snapOn', 'Snap to Grid')}
            pressed={snapsToGrid}
            onClick={() => setSnapsToGrid(!snapsToGrid)}
          />
        )}
        <IconButton icon={Minus} label={t('plan.zoomOut', 'Zoom out')} onClick={() => editor.zoom(1 / 1.2)} />
        <span ref={percent} className="percent" />
        <IconButton icon={Plus} label={t('plan.zoomIn', 'Zoom in')} onClick={() => editor.zoom(1.2)} />
        <IconButton icon={Maximize} label={t('plan.fit', 'Show everything')} onClick={stage.fit} />
      </div>
    </div>
  )
}
