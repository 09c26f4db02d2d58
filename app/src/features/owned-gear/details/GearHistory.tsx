/*
 * Shows what one item went through: listGearHistory merges five record stores into entries that
 * each carry a kind, an id and a first and last day, and whatOf turns an entry into a link, a
 * button or plain text by its kind. Projects that plan the item but have no entry in that history
 * stand above it, marked as having no dates. A click on a maintenance event puts it into edited,
 * which opens MaintenanceDialog, and closing the dialog sets it back to null. The care total is
 * summed over the whole history, however few entries are on screen.
 */
import { toDay } from '@common/wallTime'
import { TriangleAlert, Wrench } from 'lucide-react'
import { useMemo, useState } from 'react'
import { Link } from 'react-router'
import { useRecords } from '@/core/records'
import { isMaintenance, readMaintenance } from '@/core/rental'
import { typeLabel } from '@/data/calendar'
import { damageStatusName, damageTypeName } from '@/data/damage-reports'
import { countUnits } from '@/data/owned-gear'
import { maintenanceLabel } from '@/data/owned-gear/maintenanceLabel'
import { damageReports } from '@/data/records/damageReports'
import { ownedGear } from '@/data/records/ownedGear'
import { projects } from '@/data/records/projects'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import { type OwnedGearTimelineEvent, timelineEvents } from '@/data/records/timelineEvents'
import { useTranslation } from '@/i18n'
import { Button, Provider } from '@/shared/components'
import { PhotoTile } from '@/shared/components/GearPhotos'
import { MaintenanceDialog } from '@/shared/components/MaintenanceDialog'
import type { ListedGear } from '@/shared/hooks/device/useListedGear'
import { getCurrencySign } from '@/shared/utils/currency'
import { formatDateSpan } from '@/shared/utils/dates'
import { formatAmount } from '@/shared/utils/readAmount'
import { placeNames, useGearFacts } from '../list/gearFacts'
import { PlaceLink } from '../list/Whereabouts'
import { type GearHistoryEntry, listGearHistory } from './listGearHistory'

/**
 * With 8 entries the list is complete and has no button; with 9 the first 8 show and the button
 * offers all 9. Undated projects don't count towards this limit.
 */
const shownAtOnce = 8

/** Where an item has been and what was done to it, with what is booked already. */
export function GearHistory({ item }: { item: ListedGear }) {
  const { t, locale } = useTranslation()
  const allProjects = useRecords(projects)
  const rentals = useRecords(rentalTransactions)
  const events = useRecords(timelineEvents)
  const reports = useRecords(damageReports)
  const register = useRecords(ownedGear)
  // Goes from false to true and not back: once the whole list is open, the button is gone until
  // the component mounts anew.
  const [isWhole, setIsWhole] = useState(false)
  const [edited, setEdited] = useState<OwnedGearTimelineEvent | null>(null)
  // History and names are built together from the same records, so an id in the history is looked
  // up among the same projects and rentals. t is a dependency because placeNames takes it, and
  // names must follow a change of language.
  const { history, names } = useMemo(
    () => ({
      history: listGearHistory(item, {
        projects: allProjects,
        rentalTransactions: rentals,
        timelineEvents: events,
        damageReports: reports,
        ownedGear: register,
      }),
      names: placeNames(t, allProjects, rentals),
    }),
    [item, allProjects, rentals, events, reports, register, t],
  )
  // This hook has to stay above the early return below, as React needs the same hooks in the same
  // order on each render.
  const planned = useGearFacts().projects.get(item.id)?.projectIds ?? []
  // A planned project that already has an entry is dropped here, otherwise it would show twice:
  // once with its days and once as undated.
  const undated = planned.filter((projectId) => !history.some(({ id }) => id === projectId))
  // The dialog is rendered inside the section, so an open one keeps the section alive even when
  // the history has become empty. Without the check on edited, it would vanish before onClose ran.
  if (!history.length && !undated.length && !edited) return null

  // Adds up the cost of maintenance events; other entries, and events whose cost is null or 0, add
  // 0. Costs of 40, null and 60 give 100. A total of 0 hides the sentence below the list.
  const care = history.reduce(
    (sum, entry) => sum + ((entry.kind === 'event' && isMaintenance(entry.event) && entry.event.cost) || 0),
    0,
  )
  // The order of the checks matters: maintenance events are taken out first because they can be
  // edited, so the later branch for events gets just the remaining ones. What passes all checks is
  // a project or a rental.
  const whatOf = (entry: GearHistoryEntry) => {
    if (entry.kind === 'event' && isMaintenance(entry.event)) {
      const { type, provider, notes } = readMaintenance(entry.event)
      // Calibration takes its label from maintenanceLabel, the other types from typeLabel.
      // exportHistory makes the same choice, so screen and table agree.
      const label = type === 'calibration' ? maintenanceLabel(t, type) : typeLabel(type)
      return (
        <button type="button" className="place" onClick={() => setEdited(entry.event)}>
          <Wrench aria-hidden="true" />
          {[label, [provider, notes].filter(Boolean).join(', ')].filter(Boolean).join(': ')}
        </button>
      )
    }
    if (entry.kind === 'report') {
      const { damage_type, status } = entry.report
      return (
        <Link className="place" to={`/damage-reports/${encodeURIComponent(entry.id)}`}>
          <TriangleAlert aria-hidden="true" />
          {t('damageReports.one', 'Damage report')}: {damageTypeName(t, damage_type)},{' '}
          {damageStatusName(t, status)}
        </Link>
      )
    }
    // Neither of these opens the dialog: an event here isn't maintenance, and a maintenance entry
    // holds its data in work rather than in an event that edited could take. Empty notes are
    // filtered out, so no colon is left dangling.
    if (entry.kind === 'event' || entry.kind === 'maintenance') {
      const [label, notes] =
        entry.kind === 'event'
          ? [typeLabel(entry.event.event_type), entry.event.notes]
          : [maintenanceLabel(t, entry.work.type), entry.work.notes]
      return (
        <span className="place">
          <Wrench aria-hidden="true" />
          {[label, notes].filter(Boolean).join(': ')}
        </span>
      )
    }
    // The spread comes last so that a found name and colour replace the empty defaults. For an id
    // that names doesn't know, it spreads undefined, which adds nothing, and the defaults stay.
    const { id, kind, units, last } = entry
    const place = { id, kind, units, until: last, isLate: false, name: '', color: '', ...names.get(id) }
    return <PlaceLink place={place} showsCount={countUnits(item) > 1} />
  }
  return (
    <section className="gear-history">
      <h3>{t('ownedGear.history', 'Shoots, rentals and repairs')}</h3>
      <ul className="ui-facts">
        {undated.map((id) => (
          <li key={id}>
            <Link to={`/project/${encodeURIComponent(id)}`}>
              <Provider name={names.get(id)?.name ?? ''} color={names.get(id)?.color ?? ''} />
            </Link>
            <span className="secondary">{t('ownedGear.noDates', 'No dates yet')}</span>
          </li>
        ))}
        {history.slice(0, isWhole ? undefined : shownAtOnce).map((entry) => {
          // Any event with a cost shows it, also one that isn't maintenance and so is left out of
          // the care total. For the other kinds this is false and the line holds just the dates.
          const cost = entry.kind === 'event' && entry.event.cost
          // Photos belong to an entry through event_id. When several match, the first is shown;
          // without a match or without work_photos, photo is undefined and no tile appears.
          const [photo] = item.work_photos?.filter(({ event_id }) => event_id === entry.id) ?? []
          return (
            <li key={`${entry.kind} ${entry.id} ${entry.first}`}>
              {whatOf(entry)}
              {photo && (
                <span className="photo">
                  <PhotoTile
                    key={photo.url}
                    src={photo.url}
                    alt={t('subrentals.maintenance.photo', 'Photo of the work')}
                  />
                </span>
              )}
              <span className="secondary">
                {cost ? `${formatAmount(cost, locale)} ${getCurrencySign(locale)}, ` : ''}
                {formatDateSpan(toDay(entry.first), toDay(entry.last))}
              </span>
            </li>
          )
        })}
      </ul>
      {care > 0 && (
        <p className="secondary">
          {t('ownedGear.careCost', 'Care has cost {amount} {currency} in all.', {
            amount: formatAmount(care, locale),
            currency: getCurrencySign(locale),
          })}
        </p>
      )}
      {edited && (
        <MaintenanceDialog
          items={[{ value: item.id, label: item.__title }]}
          event={edited}
          onClose={() => setEdited(null)}
        />
      )}
      {!isWhole && history.length > shownAtOnce && (
        <Button size="sm" variant="quiet" onClick={() => setIsWhole(true)}>
          {t('ownedGear.wholeHistory', 'Show all {count}', { count: history.length })}
        </Button>
      )}
    </section>
  )
}
