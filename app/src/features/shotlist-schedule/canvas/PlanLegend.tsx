/*
 * Draws a card that counts the lights standing on a plan and offers to order what the gear list
 * lacks. The light nodes are filtered out once, then feed both the grouped rows and a usage
 * summary, which is compared with the project's gear. Pressing the button orders from the same
 * lights in one recorded step and hands the receipt to a toast.
 */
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
import { symbolName } from './symbolName'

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
  // This exit has to stay below the hooks, since React needs them to run in the same order on each
  // render.
  if (!lights.length || !project) return null
  const index = gearListIndexOf({
    categories: project.categories,
    temporaryGear: project.temporaryGear ?? [],
  })
  // Compares amounts, not mere presence: three on the plan against a listed quantity of two is
  // missing, and an entry not found counts as zero. Unlinked entries are skipped. The footer shows
  // how many entries fall short, not how many pieces.
  const missing = usage.filter(
    ({ kind, deviceId, name, count }) =>
      kind !== 'unlinked' && (findOnGearList(index, { deviceId, name })?.quantity ?? 0) < count,
  )
  const add = () => {
    let receipt: GearListReceipt | null = null
    inOneStep(
      () => {
        // Passes all lights of the plan, not just the missing entries. The receipt is read right
        // after the step, so this callback must have run by then; otherwise the toast gets null.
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
