/*
 * Compares the quantities on the gear list with the lamps that already stand on the plan and
 * offers what is left as buttons. Both sides are matched by name. A press hands a finished label
 * and properties to the parent, which does the placing.
 */
import { summarizePlanGearUsage } from '@/data/lighting'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import { useTranslation } from '@/i18n'
import { useLightLibraryLists } from './useLightLibraryLists'
import './ListedLamps.css'

interface ListedLampsProps {
  projectId: string
  nodes: readonly FloorPlanNode[]
  /** The next press on the plan places it. */
  onPick: (light: Pick<FloorPlanNode, 'label' | 'properties'>) => void
}

/** Lamps of the gear list that the plan lacks, each one press away from it. */
export function ListedLamps({ projectId, nodes, onPick }: ListedLampsProps) {
  const { t } = useTranslation()
  const fixtures = useLightLibraryLists(projectId, 'lights')
  const usage = summarizePlanGearUsage(nodes.filter(({ type }) => type === 'light'))
  const placed = new Map(usage.map(({ name, count }) => [name, count]))
  const lamps = fixtures.flatMap(({ name, device, hit }) => {
    // With 4 on the gear list and 1 on the plan, 3 are left. A fixture without a hit counts as 0
    // and drops out, and so does one of which the plan has as many as the list or more.
    const left = (hit?.quantity ?? 0) - (placed.get(name) ?? 0)
    return left > 0 ? [{ name, device, left }] : []
  })
  // The heading goes as well once nothing is left to place.
  if (!lamps.length) return null
  return (
    <section className="listed-lamps" aria-label={t('plan.listedLamps', 'From the gear list')}>
      <small className="muted">{t('plan.listedLamps', 'From the gear list')}</small>
      {lamps.map(({ name, left, device }) => (
        <button
          key={name}
          type="button"
          title={t('plan.placeLamp', 'Place {name} on the plan', { name })}
          onClick={() => onPick({ label: name, properties: { baseLight: device, heightCm: 250 } })}
        >
          {name}
          {left > 1 && <b> ×{left}</b>}
        </button>
      ))}
    </section>
  )
}
