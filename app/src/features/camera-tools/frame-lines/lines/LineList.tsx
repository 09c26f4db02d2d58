import { ArrowDown, ArrowUp, Copy, Ellipsis, Eye, EyeOff, Trash2 } from 'lucide-react'
import { useEffect, useRef } from 'react'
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
import type { useFrameLines } from './useFrameLines'
import './LineList.css'

interface LineListProps extends ReturnType<typeof useFrameLines> {
  lines: readonly FrameLine[]
  mode: SensorMode | undefined
  squeeze: number
}

/** The lines in the order in which they are drawn; the first one frames the leader. */
export function LineList({ lines, mode, squeeze, selected, ...actions }: LineListProps) {
  const { t } = useTranslation()
  const isFull = lines.length >= mostLines
  const { isMeasured } = pictureSizeOf(mode)
  const list = useRef<HTMLUListElement>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new line may lie below the others
  useEffect(() => {
    const row = list.current?.querySelector('[aria-pressed="true"].name')?.parentElement
    if (row && list.current) keepInView(list.current, row)
  }, [selected?.id, lines.length])
  return (
    <section className="frame-line-list" aria-label={t('frameLineComposer.lines', 'Lines')}>
      {lines.length === 0 && (
        <p className="secondary">{t('frameLineComposer.none', 'Add a line to frame the picture')}</p>
      )}
      <ul ref={list}>
        {lines.map((line, index) => {
          const name = lineLabel(line)
          const { widthPx, heightPx, widthMm, heightMm } = computeFrameLineMetrics(mode, line, squeeze)
          return (
            <li key={line.id} className={line.enabled ? undefined : 'is-off'}>
              <button
                type="button"
                className="name"
                aria-pressed={line.id === selected?.id}
                onClick={() => actions.select(line.id)}
              >
                <LineMark color={line.color ?? defaultColor} lineStyle={line.lineStyle} />
                <b className="grow clip">{name}</b>
                {mode && (
                  <span className="muted">
                    {isMeasured ? `${widthPx} × ${heightPx}` : `${widthMm} × ${heightMm} mm`}
                  </span>
                )}
              </button>
              <IconButton
                variant="quiet"
                icon={line.enabled ? Eye : EyeOff}
                label={t('frameLineComposer.show', 'Show {name}', { name })}
                aria-pressed={line.enabled}
                onClick={() => actions.update(line.id, { enabled: !line.enabled })}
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
                    onSelect: () => actions.copy(lines, line),
                  },
                  index > 0 && {
                    label: t('frameLineComposer.up', 'Move up'),
                    icon: ArrowUp,
                    onSelect: () => actions.move(line, -1),
                  },
                  index < lines.length - 1 && {
                    label: t('frameLineComposer.down', 'Move down'),
                    icon: ArrowDown,
                    onSelect: () => actions.move(line, 1),
                  },
                  {
                    label: t('frameLineComposer.delete', 'Delete'),
                    icon: Trash2,
                    danger: true,
                    onSelect: () => actions.remove(lines, line),
                  },
                ]}
              />
            </li>
          )
        })}
      </ul>
    </section>
  )
}

/** Without moving the page, which `scrollIntoView` does too. */
function keepInView(list: HTMLElement, row: HTMLElement) {
  const [frame, place] = [list.getBoundingClientRect(), row.getBoundingClientRect()]
  if (place.top < frame.top) list.scrollTop -= frame.top - place.top
  else if (place.bottom > frame.bottom) list.scrollTop += place.bottom - frame.bottom
}
