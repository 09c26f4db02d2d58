/*
 * Builds one gear request to a connection from the project's assignments to them. The gear yields
 * the rows, the rows and earlier requests yield the days still needed, and these fill the draft's
 * period. Ticks are kept apart from the draft, as the rows that are left out. Saving sends the
 * ticked rows with the period and the issuer's data through `take`, whose result decides whether
 * the draft counts as saved.
 */
import { dayNumber } from '@common/wallTime'
import { useMemo, useState } from 'react'
import { useProjectAccess } from '@/core/collab'
import { getIssuer } from '@/core/companies'
import { useGearRequests, useRequestStates } from '@/core/gear-requests'
import { useAppState } from '@/core/state'
import {
  isRegistered,
  listLentGear,
  type NeededDays,
  shiftIsoDate,
  shootOf,
  unaskedDays,
} from '@/data/gear-requests'
import { gearRequestService } from '@/data/gear-requests/services/gearRequestService'
import { listShootingDays } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { Checkbox, FormDialog, Stepper, TextArea } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { PeriodLength } from '@/shared/components/PeriodLength'
import { useSenderName } from '@/shared/hooks/collab/useSenderName'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'
import { showToast } from '@/shared/services/showToast'
import { formatDateSpan } from '@/shared/utils/dates'
import { generateId } from '@/shared/utils/generateId'
import type { Project } from '@/types'
import { useRequestStep } from './useRequestStep'
import './GearRequestDetails.css'

interface AskForGearDialogProps {
  projectId: string
  ownerId: string
  ownerName: string
  /** The share from whose menu somebody asks. */
  shareId?: string
  onClose: () => void
}

/**
 * Caps the days before and after, both in the first proposal and in the steppers.
 */
const mostDays = 60
const weekend = 2

/** From the first to the last of these days. Gear of the whole shoot is away for some days around it, too. */
function periodOf(project: Project | undefined, needed: readonly NeededDays[], isForShoot: boolean) {
  // Stays empty unless the gear is for the whole shoot; then neither comparison below can match,
  // and both day counts are 0.
  const shoot = isForShoot ? shootOf(listShootingDays(project)) : []
  // Relies on `needed` being in order of days. Without any, the rental dates of the project step
  // in, and a missing end falls back to the start.
  const shoot_start = needed[0]?.start ?? project?.rental_start_date ?? ''
  const shoot_end = needed.at(-1)?.end ?? project?.rental_end_date ?? shoot_start
  // Days from one date to the other, kept within 0 and `mostDays`: a rental from 1 March with a
  // shoot from 4 March gives 3. A date that yields no number counts as 0.
  const between = (first: string | undefined, last: string | undefined) =>
    Math.min(mostDays, Math.max(0, dayNumber(last) - dayNumber(first) || 0))
  // Days around the shoot are proposed only at an edge that the period shares with it. A request
  // for a later part of the shoot gets no days before.
  return {
    shoot_start,
    shoot_end,
    prep_days: shoot_start === shoot[0]?.start ? between(project?.rental_start_date, shoot_start) : 0,
    return_days: shoot_end === shoot.at(-1)?.end ? between(shoot_end, project?.rental_end_date) : 0,
  }
}

/** A break in this period in which gear may go back to its owner; nobody takes it there for a weekend. */
function breakIn(
  needed: readonly NeededDays[],
  { shoot_start, shoot_end }: { shoot_start: string; shoot_end: string },
) {
  // Only spans that lie wholly within the chosen period count, so the hint changes with the dates
  // in the form.
  const then = needed.filter(({ start, end }) => start >= shoot_start && end <= shoot_end)
  // `slice(1)` shifts the index by one, so `then[index]` is the span before the current one. The
  // break runs from the day after that span to the day before this one.
  const breaks = then.slice(1).map(({ start }, index) => ({
    start: shiftIsoDate(then[index]?.end, 1) ?? '',
    end: shiftIsoDate(start, -1) ?? '',
  }))
  // The difference leaves out one of the two end days, so a break needs three days. Needed until
  // Friday 6 and again from Monday 9 March, the break is 7 to 8, a difference of 1, and is passed
  // over; needed again from the 10th, it is 7 to 9 and is found.
  return breaks.find(({ start, end }) => dayNumber(end) - dayNumber(start) >= weekend)
}

/** Asks a connection for all that a project counts on from them. Guests begin with what they have pressed. */
export default function AskForGearDialog({
  projectId,
  ownerId,
  ownerName,
  shareId,
  onClose,
}: AskForGearDialogProps) {
  const { t, tPlural } = useTranslation()
  const offline = useOfflineReason()
  const { take } = useRequestStep()
  const sender = useSenderName()
  const [id] = useState(generateId) // If the answer gets lost, the request is sent again with the same id.
  const { isShared, isOwner } = useProjectAccess(projectId)
  const project = useAppState(({ projects }) => projects.find((one) => one.id === projectId))
  const states = useRequestStates(projectId)
  const { own: requests } = useGearRequests()
  // `quantity` is what is left to ask for. With nothing left the row shows all its units and
  // counts as asked, so ticking it again asks for the full number.
  const gear = useMemo(
    () =>
      listLentGear([...(project?.categories ?? []), ...(project?.temporaryGear ?? [])], states)
        .filter(({ assignment }) => assignment._sharedFromUserId === ownerId && isRegistered(assignment))
        .map(({ item, assignment, units, left }) => ({
          id: assignment.id,
          rowId: item.id,
          label: item.name || item.details || '',
          quantity: left || units,
          isAsked: !left,
          assignment,
        })),
    [project, states, ownerId],
  )
  // Rows that are left out; undefined until somebody changes a tick. Until then the proposal in
  // `notAsked` applies and follows new request states; afterwards the choice made here stands.
  const [left, setLeft] = useState<ReadonlySet<string>>()
  // What was asked for already is not asked for twice, unless that has come to nothing. Of the requests of colleagues nobody
  // else knows, and mostly whoever has the project has sent them.
  const onlyId = isOwner ? undefined : shareId
  // For a guest who came from a share, every other row starts unticked as well. Without a
  // `shareId` guests start like the owner.
  const notAsked = useMemo(
    () =>
      new Set(gear.flatMap(({ id: row, isAsked }) => (isAsked || (onlyId && row !== onlyId) ? [row] : []))),
    [gear, onlyId],
  )
  const without = left ?? notAsked
  const wanted = gear.filter((row) => !without.has(row.id))
  // Reckoned from all rows, not only the ticked ones, so ticking does not move the needed days.
  const needed = useMemo(
    () =>
      unaskedDays(
        {
          categories: [...(project?.categories ?? []), ...(project?.temporaryGear ?? [])],
          shoot: shootOf(listShootingDays(project)),
        },
        gear,
        requests.filter(({ project_id }) => project_id === projectId),
      ),
    [project, projectId, gear, requests],
  )
  // True if a row in the project's categories still has units to ask for. `temporaryGear` does not
  // count here, so it alone brings no days before or after.
  const isForShoot = !!project?.categories.some(({ items }) =>
    items.some(({ id: row }) => gear.some(({ rowId, isAsked }) => rowId === row && !isAsked)),
  )
  const form = useDraft(
    {
      ...periodOf(project, needed, isForShoot),
      message: '',
    },
    {
      name: null,
      // The dates are ISO strings, which compare in order of days; an empty end comes before any
      // start and is refused, too. The list of gear is no field of the draft, so an empty choice
      // is reported at `message`.
      check: ({ shoot_start, shoot_end }) => ({
        shoot_start: !shoot_start && t('gearRequest.needsDay', 'Choose the first day.'),
        shoot_end:
          shoot_end < shoot_start && t('gearRequest.needsEnd', 'Choose a day that is not before the first.'),
        message: !wanted.length && t('gearRequest.needsGear', 'Choose what you need.'),
      }),
      // `period` is the rest of the draft: first and last day and the days before and after.
      save: async (_, { message, ...period }) => {
        const { name, phone, street, postalCode, city, countryCode, ustIdNr } = getIssuer()
        await sender.keep().catch(() => {}) // The request goes without it, and the next dialog asks again.
        const isSent = await take(() =>
          gearRequestService.createGearRequest({
            id,
            ownerUid: ownerId,
            details: {
              ...period,
              message,
              project_id: projectId,
              project_title: (project?.name ?? '').slice(0, 200),
              requester_company: name,
              requester_phone: phone,
              requester_street: street,
              requester_zip: postalCode,
              requester_city: city,
              requester_country: countryCode,
              requester_vat_id: ustIdNr,
            },
            items: wanted.map(({ label, quantity, assignment }) => ({
              item_label: label.slice(0, 300),
              quantity,
              owned_gear_id: assignment.ownedGearItemId,
              device_library_item_id: assignment.deviceLibraryItemId,
            })),
          }),
        )
        // The toast needs a request that went out; `isSent` also tells the draft how saving ended.
        if (isSent) {
          showToast({
            type: 'success',
            message: t('gearRequest.sent', 'Request sent to {name}', { name: ownerName }),
          })
        }
        return isSent
      },
    },
  )
  const { shoot_start, shoot_end } = form.values
  const free = breakIn(needed, form.values)
  return (
    <FormDialog
      form={{ ...form, hasFailed: false }} // `take` has said why: to somebody who left, trying again is no help.
      width={560}
      title={t('gearRequest.askTitle', 'Ask {name} for gear', { name: ownerName })}
      action={t('gearRequest.send', 'Send request')}
      disabledReason={offline}
      summary={tPlural('gearRequest.count', wanted.length, { one: '{count} item', other: '{count} items' })}
      onClose={onClose}
    >
      <ul className="gear-request-items">
        {gear.map(({ id: row, label, quantity, isAsked }) => (
          <li key={row}>
            <Checkbox
              checked={!without.has(row)}
              onChange={(isChecked) => {
                // Copied, because React would not redraw for the same set. It starts from
                // `without`, so the first change keeps the proposed ticks of the other rows.
                const next = new Set(without)
                if (isChecked) next.delete(row)
                else next.add(row)
                setLeft(next)
              }}
            >
              {label || t('gearRequest.unnamed', 'Without a name')}
            </Checkbox>
            <span className="muted">×{quantity}</span>
            {isAsked && (
              <small className="muted rate">{t('gearRequest.askedBefore', 'asked for already')}</small>
            )}
          </li>
        ))}
      </ul>
      {isShared && (
        <p className="ui-field-hint">
          {t('gearRequest.byColleagues', 'Colleagues in this project may have asked for some of it already.')}
        </p>
      )}
      <div className="gear-request-period">
        <DayField label={t('gearRequest.from', 'First shoot day')} {...form.field('shoot_start')} />
        <DayField label={t('gearRequest.to', 'Last shoot day')} {...form.field('shoot_end')} />
        <PeriodLength start={shoot_start} end={shoot_end} />
        {free && (
          <p className="ui-field-hint col-span-full basis-full">
            {t(
              'gearRequest.break',
              'Not needed: {days}. If the gear goes back in between, ask for each part by itself.',
              { days: formatDateSpan(free.start, free.end) },
            )}
          </p>
        )}
        <Stepper
          label={t('gearRequest.prepDays', 'Days before')}
          min={0}
          max={mostDays}
          {...form.field('prep_days')}
        />
        <Stepper
          label={t('gearRequest.returnDays', 'Days after')}
          min={0}
          max={mostDays}
          {...form.field('return_days')}
        />
      </div>
      {sender.field}
      <TextArea label={t('gearRequest.message', 'Message')} maxLength={2000} {...form.field('message')} />
    </FormDialog>
  )
}
