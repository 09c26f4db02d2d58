/*
 * Draws cameras, lights and actors along a vertical scale of their heights. `layoutHeightTicks`
 * gathers the nodes into bands and places them, and each band becomes a button that selects all
 * its members. A band that was nudged from its true height also gets a mark at `tickY`.
 */
import { useMemo } from 'react'
import { heightText, layoutHeightTicks } from '@/data/preproduction/floorplan'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import { useTranslation } from '@/i18n'
import './Heights.css'

interface HeightsProps {
  nodes: readonly FloorPlanNode[]
  labels: ReadonlyMap<string, string>
  /**
   * Receives the ids of a whole band, so one click can select several nodes.
   */
  onSelect: (ids: string[]) => void
  /** Stands in a sheet, where it is all there is to see. */
  isOpen?: boolean
}

/**
 * In pixels, for the layout as well as the list, so that the computed positions fit the drawn box.
 */
const height = 200
const rigged: ReadonlySet<string> = new Set(['camera', 'light', 'actor'])

/** Cameras, lights and eyes by their heights. */
export function Heights({ nodes, labels, onSelect, isOpen }: HeightsProps) {
  const { t } = useTranslation()
  const bands = useMemo(() => {
    const shown = nodes.filter(({ type }) => rigged.has(type))
    // The scale reaches 300 cm at least and grows with the highest node: a light at 450 makes the
    // ceiling 450. A missing or unreadable height counts as 0 here, since a NaN would spoil the
    // maximum.
    const highest = Math.max(300, ...shown.map(({ properties }) => Number(properties.heightCm) || 0))
    return layoutHeightTicks(shown, { height, ceiling: highest })
  }, [nodes])
  if (!bands.length) return null
  return (
    <details className="plan-heights" open={isOpen}>
      <summary>{t('plan.heights', 'Heights')}</summary>
      <ol style={{ height }}>
        {bands.map(({ heightCm, members, y, tickY, nudged }) => {
          // The tooltip names every member, while the button of a group shows only the count and
          // the first, such as "3× Key".
          const names = members.map(({ id }) => labels.get(id)).join(', ')
          return (
            <li key={heightCm}>
              {nudged && <i style={{ top: tickY }} />}
              <button
                type="button"
                style={{ top: y }}
                title={names}
                onClick={() => onSelect(members.map(({ id }) => id))}
              >
                <span className="clip">
                  {members.length > 1 ? `${members.length}× ${labels.get(members[0]?.id ?? '')}` : names}
                </span>
                {heightText(heightCm)}
              </button>
            </li>
          )
        })}
      </ol>
    </details>
  )
}
