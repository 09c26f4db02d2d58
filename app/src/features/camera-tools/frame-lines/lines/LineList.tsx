/*
 * Shows the lines as rows that can be selected, hidden, copied, moved and deleted. The rows keep
 * no state: a click goes to the actions passed in, and the changed lines come back as props. Both
 * halves of a row are memoized, so a row whose props stay equal isn't rendered again. When the
 * selection or the number of lines changes, an effect scrolls the selected row into view and,
 * after a removal, looks after the keyboard focus.
 */
import { ArrowDown, ArrowUp, Copy, Ellipsis, Eye, EyeOff, Trash2 } from 'lucide-react'
import { memo, useEffect, useRef } from 'react'
import type { SensorMode } from '@/data/devices'
import {
  computeFrameLineMetrics,
  defaultColor,
  type FrameLine,
  lineLabel,
  mostLines,
  pictureSizeOf,
} from '@/data/framelines'
import { useTranslation } from '@/i18n'
import { IconButton, Menu } from '@/shared/components'
import { LineMark } from './LineMark'
import type { LineActions } from './useFrameLines'
import './LineList.css'

interface LineListProps {
  lines: readonly FrameLine[]
  selectedId: string | undefined
  mode: SensorMode | undefined
  squeeze: number
  actions: LineActions
}

/** The lines in the order in which they are drawn; the first one frames the leader. */
export function LineList({ lines, selectedId, mode, squeeze, actions }: LineListProps) {
  const { t } = useTranslation()
  const list = useRef<HTMLUListElement>(null)
  // The number of lines at the last run of the effect, by which a removal is told from an addition
  // or a mere change of selection. It is a ref, so storing it causes no render.
  const count = useRef(lines.length)
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new line may lie below the others
  useEffect(() => {
    // The pressed name button marks the selected row. The class belongs in the selector because
    // the eye button gets aria-pressed too.
    const name = list.current?.querySelector<HTMLElement>('[aria-pressed="true"].name')
    const isRemoved = lines.length < count.current
    // Stored ahead of the early returns, so that the next run compares with this list even when no
    // row is selected.
    count.current = lines.length
    if (!name?.parentElement || !list.current) return
    keepInView(list.current, name.parentElement)
    if (!isRemoved) return
    // The line's menu, which had the focus, closes with the removed line and leaves none.
    const timer = setTimeout(() => document.activeElement === document.body && name.focus(), 200)
    // Another change of selection or count within the 200 ms cancels the pending focus. If the
    // timer does fire, it focuses the name only when the focus has fallen back to the body, so a
    // control that was focused meanwhile keeps it.
    return () => clearTimeout(timer)
  }, [selectedId, lines.length])
  return (
    <section className="frame-line-list" aria-label={t('frameLineComposer.lines', 'Lines')}>
      {lines.length === 0 && (
        <p className="secondary">{t('frameLineComposer.none', 'Add a line to frame the picture')}</p>
      )}
      <ul ref={list}>
        {lines.map((line, index) => (
          <li key={line.id} className={line.enabled ? undefined : 'is-off'}>
            <LineName
              line={line}
              isSelected={line.id === selectedId}
              mode={mode}
              squeeze={squeeze}
              onSelect={actions.select}
            />
            <LineButtons
              id={line.id}
              name={lineLabel(line)}
              isShown={line.enabled}
              isFirst={index === 0}
              isLast={index === lines.length - 1}
              isFull={lines.length >= mostLines}
              actions={actions}
            />
          </li>
        ))}
      </ul>
    </section>
  )
}

/** Scrolls the list alone; `scrollIntoView` would move the page too. */
function keepInView(list: HTMLElement, row: HTMLElement) {
  // Both rectangles are relative to the viewport, so their difference is the distance to scroll.
  // With a list from 100 to 300, a row from 280 to 320 scrolls it down by 20, and a row from 80 to
  // 120 scrolls it up by 20. A row that lies within the list moves nothing.
  const frame = list.getBoundingClientRect()
  const place = row.getBoundingClientRect()
  if (place.top < frame.top) list.scrollTop -= frame.top - place.top
  else if (place.bottom > frame.bottom) list.scrollTop += place.bottom - frame.bottom
}

interface LineNameProps extends Pick<LineListProps, 'mode' | 'squeeze'> {
  line: FrameLine
  isSelected: boolean
  onSelect: (id: string) => void
}

const LineName = memo(function LineName({ line, isSelected, mode, squeeze, onSelect }: LineNameProps) {
  // Computed even without a mode, but the size is shown only when there is one.
  const { widthPx, heightPx, widthMm, heightMm } = computeFrameLineMetrics(mode, line, squeeze)
  return (
    <button type="button" className="name" aria-pressed={isSelected} onClick={() => onSelect(line.id)}>
      <LineMark color={line.color ?? defaultColor} lineStyle={line.lineStyle} />
      <b className="grow clip">{lineLabel(line)}</b>
      {mode && (
        <span className="muted">
          {pictureSizeOf(mode).isMeasured ? `${widthPx} × ${heightPx}` : `${widthMm} × ${heightMm} mm`}
        </span>
      )}
    </button>
  )
})

interface LineButtonsProps {
  id: string
  name: string
  isShown: boolean
  isFirst: boolean
  isLast: boolean
  isFull: boolean
  actions: LineActions
}

/**
 * Takes the name and a few flags instead of the line, so a new offset or colour leaves its props
 * equal as long as the label stays the same, and memo skips it. At the ends of the list the move
 * entry that would lead outside becomes false.
 */
const LineButtons = memo(function LineButtons({
  id,
  name,
  isShown,
  isFirst,
  isLast,
  isFull,
  actions,
}: LineButtonsProps) {
  const { t } = useTranslation()
  return (
    <>
      <IconButton
        variant="quiet"
        icon={isShown ? Eye : EyeOff}
        label={t('frameLineComposer.show', 'Show {name}', { name })}
        aria-pressed={isShown}
        onClick={() => actions.update(id, { enabled: !isShown })}
      />
      <Menu
        trigger={
          <IconButton
            variant="quiet"
            icon={Ellipsis}
            label={t('frameLineComposer.more', 'More for {name}', { name })}
          />
        }
        items={[
          {
            label: t('frameLineComposer.duplicate', 'Duplicate'),
            icon: Copy,
            disabled: isFull,
            onSelect: () => actions.copy(id),
          },
          !isFirst && {
            label: t('frameLineComposer.up', 'Move up'),
            icon: ArrowUp,
            onSelect: () => actions.move(id, -1),
          },
          !isLast && {
            label: t('frameLineComposer.down', 'Move down'),
            icon: ArrowDown,
            onSelect: () => actions.move(id, 1),
          },
          {
            label: t('frameLineComposer.delete', 'Delete'),
            icon: Trash2,
            danger: true,
            // Deletes without a question, because the action itself offers an undo.
            onSelect: () => actions.remove(id),
          },
        ]}
      />
    </>
  )
})
