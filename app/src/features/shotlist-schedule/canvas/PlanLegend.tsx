import { useMemo } from 'react'
import { orderPlanLights } from '@/core/preproduction'
import { useProject } from '@/core/projects'
import { inOneStep } from '@/core/records'
import { groupLightingLegend, summarizePlanGearUsage } from '@/data/lighting'
import { findOnGearList, type GearListReceipt, gearListIndexOf } from '@/data/projects'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { FixtureThumbnail } from '@/shared/components/fixtures/FixtureThumbnail'
import { showGearListUndoToast } from './showGearListUndoToast'

interface PlanLegendProps {
  projectId: string
  nodes: readonly FloorPlanNode[]
  isPlot: boolean
}

/** What lamps stand on the plan, and what of them is missing on the gear list. */
export function PlanLegend({ projectId, nodes, isPlot }: PlanLegendProps) {
  const { t, tPlural } = useTranslation()
  const project = useProject(projectId)
  const lights = useMemo(() => nodes.filter(({ type }) => type === 'light'), [nodes])
  const rows = useMemo(() => groupLightingLegend(lights), [lights])
  const usage = useMemo(() => summarizePlanGearUsage(lights), [lights])
  if (!lights.length || !project) return null
  const index = gearListIndexOf({
    categories: project.categories,
    temporaryGear: project.temporaryGear ?? [],
  })
  const missing = usage.filter(
    ({ kind, deviceId, name, count }) =>
      kind !== 'unlinked' && (findOnGearList(index, { deviceId, name })?.quantity ?? 0) < count,
  )
  const add = () => {
    let receipt: GearListReceipt | null = null
    inOneStep(
      () => {
        receipt = orderPlanLights(lights)
      },
      { description: t('plan.addLights', 'Add lights to gear list') },
    )
    showGearListUndoToast(receipt, projectId)
  }
  return (
    <section className="plan-legend ui-card" aria-label={t('plan.legend', 'Legend')}>
      <header>
        <h3>{t('plan.legend', 'Legend')}</h3>
        <small className="muted">
          {tPlural('plan.pieces', lights.length, { one: '{count} piece', other: '{count} pieces' })}
        </small>
      </header>
      <ul>
        {rows.map(({ key, category, size, colorTemperature, gel, grid, count }) => (
          <li key={key}>
            <FixtureThumbnail
              {...{ category, size, colorTemperature, gel, grid }}
              plotSymbols={isPlot}
              width={32}
              height={32}
            />
            <span className="grow">
              {symbolName(category, t)}
              {gel && <small className="muted"> {gel}</small>}
            </span>
            <b>{count}</b>
          </li>
        ))}
      </ul>
      {missing.length > 0 && (
        <footer>
          <span>{t('plan.notListed', '{count} not on gear list', { count: missing.length })}</span>
          <Button variant="link" onClick={add}>
            {t('plan.addAll', 'Add')}
          </Button>
        </footer>
      )}
    </section>
  )
}

/** Names that gaffers use; in German sets most of them are the same. */
function symbolName(category: string, t: ReturnType<typeof useTranslation>['t']): string {
  const names: Record<string, string> = {
    tube: t('plan.symbols.tube', 'Tube'),
    pixel_tube: t('plan.symbols.pixelTube', 'Pixel tube'),
    mat: t('plan.symbols.mat', 'Light mat'),
    strip_cyc: t('plan.symbols.cyc', 'Cyc strip'),
    panel: t('plan.symbols.panel', 'Panel'),
    par: t('plan.symbols.par', 'PAR'),
    ring_light: t('plan.symbols.ring', 'Ring light'),
    ellipsoidal: t('plan.symbols.profile', 'Profile spot'),
    fresnel: t('plan.symbols.fresnel', 'Fresnel'),
    directional: t('plan.symbols.directional', 'Directional'),
    cob: t('plan.symbols.cob', 'COB'),
    spot: t('plan.symbols.spot', 'Spot'),
    bulb: t('plan.symbols.bulb', 'Bulb'),
    softbox_round: t('plan.symbols.dome', 'Dome'),
    softbox_rect: t('plan.symbols.softbox', 'Softbox'),
    grid_tube: t('plan.symbols.tubeGrid', 'Tube with grid'),
    grid_rect: t('plan.symbols.grid', 'Softbox with grid'),
    modifier_fresnel: t('plan.symbols.fresnelFront', 'Fresnel attachment'),
    floppy: t('plan.symbols.floppy', 'Floppy'),
    frame: t('plan.symbols.frame', 'Frame'),
    silk: t('plan.symbols.silk', 'Silk'),
    net_single: t('plan.symbols.netSingle', 'Single net'),
    net_double: t('plan.symbols.netDouble', 'Double net'),
    flag: t('plan.symbols.flag', 'Flag'),
    scrim: t('plan.symbols.scrim', 'Scrim'),
  }
  return names[category] ?? t('plan.tools.light', 'Light')
}
