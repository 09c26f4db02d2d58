/*
 * Shows the own gear noted for one day and lets the person add, count and remove it. The rows come
 * in as usage and are not kept in state: each edit builds a complete new list and writes it to the
 * day. Gear is addressed by a key of kind and id, which ties together the choices, the check for
 * what is already used and the rows made by rowFor. Gear on the linked project's list that the day
 * lacks is offered with one button.
 */
import { toDay } from '@common/wallTime'
import { Package, Plus } from 'lucide-react'
import { memo } from 'react'
import { useRecords } from '@/core/records'
import { isOwnedGearThere, libraryIdOf } from '@/data/owned-gear'
import { gearSets } from '@/data/records/gearSets'
import { ownedGear } from '@/data/records/ownedGear'
import { projects } from '@/data/records/projects'
import type { GearUsage } from '@/data/records/timeEntries'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { currencyOf, type GearCandidate, resolveDayGearRate } from '@/data/time-tracking'
import { useTranslation } from '@/i18n'
import { Button, Combobox, DeleteButton, Stepper } from '@/shared/components'
import { useGearTitle } from '@/shared/hooks/device/useGearTitle'
import { writeDay } from '../dayEdits'
import { useFigures } from '../useFigures'
import { useOwnedGearEquipment } from './useOwnedGearEquipment'
import './DayGear.css'

interface DayGearProps {
  sheet: TimesheetProject
  day: number
  /**
   * May be missing for a day on which no gear was noted.
   */
  usage?: GearUsage[]
}

const noUsage: GearUsage[] = []

/** Own gear that was used on the day, at the price that it has now. Typed times don't draw it anew. */
export const DayGear = memo(function DayGear({ sheet, day, usage = noUsage }: DayGearProps) {
  const { t, tPlural } = useTranslation()
  const { money } = useFigures()
  const allGear = useRecords(ownedGear)
  const titleOf = useGearTitle()
  const sets = useRecords(gearSets).filter(({ deleted_at }) => !deleted_at)
  const items = allGear.filter(isOwnedGearThere)
  const { equipmentItems } = useOwnedGearEquipment({
    timesheetProject: sheet,
    projects: useRecords(projects),
    ownedGear: items,
  })
  // Replaces the whole list of the day, so callers have to pass the rows that stay as well.
  const write = (gearUsage: GearUsage[]) => writeDay(sheet.id, toDay(day), { gearUsage })
  // Kind and id together, as a set and a piece of gear could share an id. It is also the React key
  // of a row, so a list must not hold the same gear twice. More of it is a matter of quantity.
  const keyOf = ({ kind, refId }: Pick<GearUsage, 'kind' | 'refId'>) => `${kind}:${refId}`
  const isUsed = (key: string) => usage.some((row) => keyOf(row) === key)

  // Turns a key into a new row, or into an empty list if the gear is no longer there. Returning a
  // list lets the callers spread the result without checking for that case.
  const rowFor = (key: string): GearUsage[] => {
    const kind = key.split(':')[0]
    // Cut at the first colon only, so an id may contain colons itself: "set:a:b" gives the kind
    // "set" and the id "a:b".
    const refId = key.slice(key.indexOf(':') + 1)
    const set = kind === 'set' ? sets.find(({ id }) => id === refId) : undefined
    const item = kind === 'gear' ? items.find(({ id }) => id === refId) : undefined
    const candidate: GearCandidate | null = set
      ? { kind: 'set', refId, reference: set }
      : item
        ? { kind: 'gear', refId, reference: item }
        : null
    if (!candidate) return []
    // The rate is looked up at the moment of adding and copied into the row, in the currency that
    // comes with it.
    const { rate, currency } = resolveDayGearRate(candidate, {
      gearSets: sets,
      ownedGear: items,
      currency: currencyOf(sheet),
    })
    // Name and rate are kept in the row, so it can be shown without the gear itself. When there is
    // no rate, both dayRate and currency are left out. A rate of 0 is kept and shown as a price.
    return [
      {
        kind: candidate.kind,
        refId,
        syncKey: key,
        snapshotName: set?.name || (item && titleOf(item)) || '',
        deviceLibraryItemId: (item && libraryIdOf(item)) ?? null,
        quantity: 1,
        ...(rate !== null && { dayRate: rate, currency }),
      },
    ]
  }
  // Only single pieces are compared. A piece that is in a used set still counts as missing,
  // because its own key is not among the rows.
  const missing = equipmentItems
    .map(({ ownedGearItemId }) => `gear:${ownedGearItemId}`)
    .filter((key) => !isUsed(key))
  // Usage alone is enough to show the section, so rows of gear that has since been removed can
  // still be seen and deleted.
  if (!items.length && !sets.length && !usage.length) return null
  return (
    <fieldset className="day-gear">
      <legend>{t('timeTracking.dayGear.title', 'Own gear')}</legend>
      {usage.map((row, index) => {
        const isThere = [...allGear, ...sets].some(({ id }) => id === row.refId)
        // The name stored when the row was added, which outlasts the gear. An empty one falls back
        // to a general word.
        const name = row.snapshotName || t('timeTracking.dayGear.unnamed', 'Gear')
        return (
          <div key={keyOf(row)}>
            <span className="grow clip">
              {name}
              {!isThere && <small className="muted"> {t('timeTracking.dayGear.removed', 'removed')}</small>}
            </span>
            {row.dayRate !== undefined && <span className="muted">{money(row.dayRate)}</span>}
            <Stepper
              aria-label={t('timeTracking.dayGear.quantity', 'Quantity of {name}', { name })}
              value={row.quantity || 1}
              onChange={(quantity) => write(usage.with(index, { ...row, quantity }))}
            />
            <DeleteButton
              label={t('timeTracking.dayGear.remove', 'Remove {name}', { name })}
              onDelete={() => write(usage.toSpliced(index, 1))}
            />
          </div>
        )
      })}
      {missing.length > 0 && (
        <Button size="sm" icon={Package} onClick={() => write([...usage, ...missing.flatMap(rowFor)])}>
          {tPlural('timeTracking.dayGear.fromList', missing.length, {
            one: '{count} piece from the gear list',
            other: '{count} pieces from the gear list',
          })}
        </Button>
      )}
      <Combobox
        aria-label={t('timeTracking.dayGear.add', 'Add gear')}
        placeholder={t('timeTracking.dayGear.add', 'Add gear')}
        value={null}
        clearable={false}
        end={<Plus aria-hidden="true" />}
        onChange={(key) => key && write([...usage, ...rowFor(key)])}
        options={[
          ...items.map((item) => ({ value: `gear:${item.id}`, label: titleOf(item) })),
          ...sets.map(({ id, name = '' }) => ({
            value: `set:${id}`,
            label: name,
            detail: t('timeTracking.dayGear.set', 'Set'),
          })),
        ].filter(({ value }) => !isUsed(value))}
      />
    </fieldset>
  )
})
