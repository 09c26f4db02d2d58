/*
 * Counts the lamps of a plan and lists them by symbol or by device. Each device row with a link is
 * looked up in an index of the project's gear list and marked as missing when the list has fewer
 * than the plan uses. Missing rows lead to the order button, which passes their keys on, for the
 * whole shoot or for one day. The project comes from a hook and is a dependency of the usage, so
 * the marks are worked out anew when it changes.
 */
import { CalendarPlus, ListPlus, TriangleAlert } from 'lucide-react'
import { useMemo, useState } from 'react'
import { useShots } from '@/core/preproduction'
import { useProject } from '@/core/projects'
import { groupLightingLegend, summarizePlanGearUsage } from '@/data/lighting'
import { findOnGearList, gearListIndexOf, listShootingDays } from '@/data/projects'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import type { FloorPlan } from '@/data/records/floorPlans'
import { useTranslation } from '@/i18n'
import { Button, Menu, Segmented } from '@/shared/components'
import { FixtureThumbnail } from '@/shared/components/fixtures/FixtureThumbnail'
import { formatDate } from '@/shared/utils/dates'
import { GearListBadge } from './GearListBadge'
import { symbolName } from './symbolName'
import { useAddLightsToGearList } from './useAddLightsToGearList'
import './PlanLegend.css'

interface PlanLegendProps {
  plan: FloorPlan
  nodes: readonly FloorPlanNode[]
  isPlot: boolean
  canEdit: boolean
}

/**
 * Stands in while there is no project, so the index can be built and linked devices simply count
 * as missing.
 */
const noGear = { categories: [], temporaryGear: [] }

/** What lamps stand on the plan: by their symbols for the print, or by device beside what the gear list has. */
export function PlanLegend({ plan, nodes, isPlot, canEdit }: PlanLegendProps) {
  const { t, tPlural } = useTranslation()
  const [view, setView] = useState<'symbols' | 'devices'>('symbols')
  const project = useProject(plan.project_id)
  // Kept by memo because the usage below depends on this array: a fresh one with each render would
  // make that memo useless.
  const lights = useMemo(() => nodes.filter(({ type }) => type === 'light'), [nodes])
  const usage = useMemo(() => {
    const index = gearListIndexOf(project ?? noGear)
    return summarizePlanGearUsage(lights).map((row) => {
      // Lamps without a device can't be looked up. They get no hit and are never missing, so no
      // order button appears for them.
      const hit = row.kind === 'unlinked' ? null : findOnGearList(index, row)
      // With 3 on the plan and 2 on the list the device is missing although it has a hit; with 3
      // on the list it is not. No hit counts as 0.
      return { ...row, hit, isMissing: row.kind !== 'unlinked' && (hit?.quantity ?? 0) < row.count }
    })
  }, [lights, project])
  // Has to stay below the hooks, since React needs the same hooks in each render, also when the
  // last lamp leaves the plan.
  if (!lights.length) return null
  // Holds one row for each device, so three missing lamps of one device count as one in the note
  // at the bottom. That note shows in both views.
  const missing = usage.filter(({ isMissing }) => isMissing)
  return (
    <section className="plan-legend ui-card" aria-label={t('plan.legend', 'Legend')}>
      <header>
        <h2>{t('plan.legend', 'Legend')}</h2>
        <small className="muted">
          {tPlural('plan.pieces', lights.length, { one: '{count} piece', other: '{count} pieces' })}
        </small>
        <Segmented
          label={t('plan.legendBy', 'Counted by')}
          value={view}
          onChange={setView}
          segments={[
            { value: 'symbols', label: t('plan.bySymbol', 'Symbols') },
            { value: 'devices', label: t('plan.byDevice', 'Devices') },
          ]}
        />
      </header>
      {view === 'symbols' ? (
        <ul>
          {groupLightingLegend(lights).map(({ key, category, size, colorTemperature, gel, grid, count }) => (
            <li key={key}>
              <FixtureThumbnail
                {...{ category, size, colorTemperature, gel, grid }}
                plotSymbols={isPlot}
                width={32}
                height={32}
              />
              <span className="grow">
                {symbolName(category, t)}
                <small className="muted">
                  {[gel, grid && t('plan.light.grid', 'Egg crate')]
                    .filter(Boolean)
                    .map((text) => ` ${text}`)
                    .join(',')}
                </small>
              </span>
              <b>{count}</b>
            </li>
          ))}
        </ul>
      ) : (
        <ul>
          {usage.map(({ key, kind, name, count, hit, isMissing }) => (
            <li key={key}>
              <b>{count}×</b>
              <span className="grow">
                {kind === 'unlinked' ? t('plan.unlinked', 'Without a device: choose their lights') : name}
              </span>
              {hit && <GearListBadge hit={hit} />}
              {isMissing && canEdit && (
                <OrderButton plan={plan} lights={lights} keys={[key]} isRaised={!!hit} />
              )}
            </li>
          ))}
        </ul>
      )}
      {missing.length > 0 && (
        <p className="gap">
          <TriangleAlert />
          <span className="grow">
            {t('plan.notListed', '{count} not on gear list', { count: missing.length })}
          </span>
          {canEdit && <OrderButton plan={plan} lights={lights} keys={missing.map(({ key }) => key)} />}
        </p>
      )}
    </section>
  )
}

interface OrderButtonProps {
  plan: FloorPlan
  lights: readonly FloorPlanNode[]
  /** The keys of the devices to order. */
  keys: readonly string[]
  /** Some of these devices are there already, but too few. */
  isRaised?: boolean
}

/** Orders devices for the whole shoot, or for a day on which a scene of the plan is shot. */
function OrderButton({ plan, lights, keys, isRaised }: OrderButtonProps) {
  const { t } = useTranslation()
  // The hook gets all lamps of the plan, while the keys passed on later pick the devices that are
  // ordered.
  const { order, orderForDay } = useAddLightsToGearList(plan, lights)
  const project = useProject(plan.project_id)
  const shots = useShots(plan.project_id)
  const dates = listShootingDays(project)
  // A shot's day counts from 1 and the dates from 0, so day 3 reads dates[2]. Shots without a
  // scene or day, scenes that aren't on this plan and days beyond the dates add nothing. The set
  // keeps a date once however many shots fall on it.
  const days = [
    ...new Set(
      shots.flatMap(({ scene_id, shoot_day }) =>
        scene_id && shoot_day && plan.scene_ids?.includes(scene_id) ? (dates[shoot_day - 1] ?? []) : [],
      ),
    ),
  ].sort()
  // Changes only the word on the button; both words lead to the same order.
  const label = isRaised ? t('plan.raise', 'Raise') : t('plan.addAll', 'Add')
  // Without a known day there is nothing to choose between, so the button orders at once instead
  // of opening a menu.
  if (!days.length) {
    return (
      <Button variant="link" onClick={() => order(keys)}>
        {label}
      </Button>
    )
  }
  return (
    <Menu
      align="end"
      trigger={<Button variant="link">{label}</Button>}
      items={[
        {
          label: t('plan.forAll', 'For the whole shoot'),
          icon: ListPlus,
          // Passes no day, unlike the entries below, of which there are at most five.
          onSelect: () => order(keys),
        },
        ...days.slice(0, 5).map((day) => ({
          label: t('preproduction.gear.addForDay', 'Only for {day}', { day: formatDate(day) }),
          icon: CalendarPlus,
          onSelect: () => orderForDay(keys, day),
        })),
      ]}
    />
  )
}
