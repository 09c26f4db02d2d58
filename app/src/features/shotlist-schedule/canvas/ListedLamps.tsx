import { useMemo } from 'react'
import { useProject } from '@/core/projects'
import { catalogRows } from '@/data/devices'
import { summarizePlanGearUsage } from '@/data/lighting'
import { findOnGearList, gearListIndexOf } from '@/data/projects'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import { useTranslation } from '@/i18n'
import { useDeviceContext } from '@/shared/contexts/appContexts'

interface ListedLampsProps {
  projectId: string
  nodes: readonly FloorPlanNode[]
  /** The next press on the plan places it. */
  onPick: (light: Pick<FloorPlanNode, 'label' | 'properties'>) => void
}

/** Lamps of the gear list that the plan lacks, each one press away from it. */
export function ListedLamps({ projectId, nodes, onPick }: ListedLampsProps) {
  const { t } = useTranslation()
  const { deviceCatalog } = useDeviceContext()
  const project = useProject(projectId)
  const lamps = useMemo(() => {
    if (!project) return []
    const index = gearListIndexOf(project)
    const placed = new Map(
      summarizePlanGearUsage(nodes.filter(({ type }) => type === 'light')).map(({ name, count }) => [
        name,
        count,
      ]),
    )
    return [...catalogRows(deviceCatalog ?? {}).values()].flatMap(({ id, key: name, category, row }) => {
      if (category !== 'lights') return []
      const left = (findOnGearList(index, { deviceId: id, name })?.quantity ?? 0) - (placed.get(name) ?? 0)
      return left > 0 ? [{ id, name, left, device: { ...row, id, name } }] : []
    })
  }, [project, nodes, deviceCatalog])
  if (!lamps.length) return null
  return (
    <section className="listed-lamps" aria-label={t('plan.listedLamps', 'From the gear list')}>
      <small className="muted">{t('plan.listedLamps', 'From the gear list')}</small>
      {lamps.map(({ id, name, left, device }) => (
        <button
          key={id}
          type="button"
          title={t('plan.placeLamp', 'Place {name} on the plan', { name })}
          onClick={() => onPick({ label: name, properties: { baseLight: device as never, heightCm: 250 } })}
        >
          {name}
          {left > 1 && <b> ×{left}</b>}
        </button>
      ))}
    </section>
  )
}
