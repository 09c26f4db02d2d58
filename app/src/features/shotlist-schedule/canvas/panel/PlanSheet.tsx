/*
 * Shows the sheet for one chosen node of the plan: its name, a few actions, the turn dial and one
 * quick control for a camera or a light, with the full panel in a drawer. While the dial turns,
 * the angle lives only in `stage.motion.poses` and the canvas redraws from there; the node itself
 * changes through `useNodeEdit` once the dial reports its final value. Without `canEdit` the quick
 * controls are inert and the buttons for adding a mark and deleting are gone, but the drawer still
 * opens.
 */
import { Flag, SlidersHorizontal, Trash2 } from 'lucide-react'
import { useLayoutEffect, useRef, useState } from 'react'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import { useTranslation } from '@/i18n'
import { Drawer, IconButton, Segmented, TextField } from '@/shared/components'
import type { PlanEditorState } from '../usePlanEditor'
import { useAddMark } from './MoveFields'
import { NodePanel } from './NodePanel'
import { TurnDial } from './TurnDial'
import { useCameraLens } from './useCameraLens'
import { useNodeEdit } from './useNodeEdit'
import { Viewfinder } from './Viewfinder'
import './PlanSheet.css'

interface PlanSheetProps {
  editor: PlanEditorState
  node: FloorPlanNode
}

/** Within reach of a thumb: what is chosen on the plan, with the two controls that it needs most. */
export function PlanSheet({ editor, node }: PlanSheetProps) {
  const { t } = useTranslation()
  const [isOpen, setIsOpen] = useState(false)
  const addMark = useAddMark()
  const { change } = useNodeEdit(node)
  const { content, stage, canEdit } = editor
  const label = content.labels.get(node.id) ?? node.label
  // It would otherwise lie below this sheet. The hand that moves it later needs no help.
  const start = useRef(node)
  // The ref holds the node of the first render, so a later move or turn does not run this effect
  // again. It runs before the browser paints.
  useLayoutEffect(() => stage.reveal(start.current), [stage])
  const isMoving = node.type === 'camera' || node.type === 'actor'
  return (
    <section className="plan-sheet" aria-label={label}>
      <header>
        <b className="grow clip">{label}</b>
        {canEdit && isMoving && (
          <IconButton icon={Flag} label={t('plan.move.add', 'Add mark')} onClick={() => addMark(node)} />
        )}
        {canEdit && <IconButton icon={Trash2} label={t('plan.delete', 'Delete')} onClick={editor.remove} />}
        <IconButton
          icon={SlidersHorizontal}
          label={t('plan.allValues', 'All values')}
          onClick={() => setIsOpen(true)}
        />
      </header>
      <div className="contents" inert={!canEdit}>
        <div className="row">
          <span>{t('plan.turn', 'Turn')}</span>
          <TurnDial
            label={t('plan.turn', 'Turn')}
            value={node.rotation}
            onTurn={(rotation) => {
              // The dial also reports the saved angle when a turn is given up. The entry is then
              // removed rather than set, because a pose left in the map counts as a node still in
              // motion.
              const { x, y } = node
              if (rotation === node.rotation) stage.motion.poses.delete(node.id)
              else stage.motion.poses.set(node.id, { x, y, rotation })
              stage.redraw()
            }}
            onChange={(rotation) => {
              // The preview has to go first, or its pose would keep covering the saved rotation.
              stage.motion.poses.delete(node.id)
              change({ rotation })
            }}
          />
        </div>
        {node.type === 'camera' && <LensRow node={node} />}
        {node.type === 'light' && <ChannelRow node={node} />}
      </div>
      <Drawer isOpen={isOpen} savesAtOnce title={label} side="bottom" onClose={() => setIsOpen(false)}>
        {node.type === 'camera' && <Viewfinder editor={editor} camera={node} />}
        <NodePanel editor={editor} node={node} />
      </Drawer>
    </section>
  )
}

/** Six fit beside each other: those around the one in use. */
const mostLenses = 6

function LensRow({ node }: { node: FloorPlanNode }) {
  const { t } = useTranslation()
  const { shot, setup, choices, choose } = useCameraLens(node)
  // A choice with an id is matched by the lens on the shot, a mere length by the focal length in
  // use. If neither fits this is -1, which matches no segment.
  const current = choices.findIndex(({ lensId, millimetres }) =>
    lensId ? lensId === shot?.lens_gear_id : millimetres === setup.focalLength,
  )
  // With ten choices and the sixth in use (index 5), this gives 5 - 3 + 1 = 3, so indices 3 to 8
  // are shown. Near an end the window stops at the list's edge, and a short list or an index of -1
  // starts at 0.
  const start = Math.max(0, Math.min(choices.length - mostLenses, current - mostLenses / 2 + 1))
  return (
    <div className="row">
      <span>{t('plan.lens', 'Lens')}</span>
      <Segmented
        className="lenses"
        label={t('plan.lens', 'Lens')}
        value={String(current)}
        onChange={(index) => {
          // The index counts in the full list, since the segments get their values before the
          // slice.
          const choice = choices[Number(index)]
          if (choice) choose(choice)
        }}
        segments={choices
          .map(({ millimetres }, index) => ({ value: String(index), label: String(millimetres) }))
          .slice(start, start + mostLenses)}
      />
    </div>
  )
}

function ChannelRow({ node }: { node: FloorPlanNode }) {
  const { t } = useTranslation()
  const { set } = useNodeEdit(node)
  return (
    <div className="row">
      <span>{t('plan.light.channel', 'Channel')}</span>
      <TextField
        aria-label={t('plan.light.channel', 'Channel')}
        inputMode="numeric"
        value={String(node.properties.channel ?? '')}
        onChange={(channel) => set({ channel })}
      />
    </div>
  )
}
