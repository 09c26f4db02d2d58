/*
 * Edits what is agreed with one crew member: booking, days, absences, rate and food. The list that
 * holds a member is part of the booking: `crew` stands for the whole shoot, `temporaryCrew` for a
 * period or single days. Changing the booking therefore moves the person between the lists, while
 * the other edits replace fields wherever the id is found. Both ways end in `change`, which
 * updates the project; no value is kept in local state, so what is shown follows from the props.
 */
import { Plus } from 'lucide-react'
import { useMemo } from 'react'
import { useProjectAccess } from '@/core/collab'
import { useAddressBook } from '@/core/contacts'
import { updateProject } from '@/core/projects'
import { contactsOfCrew } from '@/data/contacts'
import { useTranslation } from '@/i18n'
import { Button, DeleteButton, Segmented, ToggleSwitch } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { DayField } from '@/shared/components/DayField'
import { DietaryFields } from '@/shared/components/DietaryFields'
import type { Project, TemporaryCrewMember } from '@/types'
import { AwayPeriods } from './AwayPeriods'

/**
 * 'all' is not written to a member by this code: it follows from standing in `crew`. The other two
 * are stored as `dateMode`.
 */
type Booking = 'all' | 'range' | 'specific'

interface CrewTermsProps {
  project: Project
  member: TemporaryCrewMember
}

/** Somebody who is booked for some days stands in a list of their own. */
function withBooking(project: Project, id: string, booking: Booking): Project {
  const { crew = [], temporaryCrew = [] } = project
  const member = [...crew, ...temporaryCrew].find((candidate) => candidate.id === id)
  // An id in neither list leaves the project as it is.
  if (!member) return project
  // The person is taken out of both lists first, so that they cannot end up in two at once.
  const others = {
    crew: crew.filter((one) => one.id !== id),
    temporary: temporaryCrew.filter((one) => one.id !== id),
  }
  // The member goes to the end of `crew` with all their fields. Dates entered before stay on them,
  // so they are there again when the booking goes back to a period or single days.
  if (booking === 'all')
    return { ...project, crew: [...others.crew, member], temporaryCrew: others.temporary }
  const booked = { ...member, dateMode: booking }
  // Somebody already in the temporary list keeps their place: in [A, B, C], B changes at index 1
  // and the order stays. Whoever comes from `crew` gives -1 and is appended. The check matters
  // because with(-1, …) counts from the end and would overwrite the last person.
  const place = temporaryCrew.findIndex((one) => one.id === id)
  return {
    ...project,
    crew: others.crew,
    temporaryCrew: place < 0 ? [...temporaryCrew, booked] : temporaryCrew.with(place, booked),
  }
}

/** On which days a crew member works, for how much, and what they eat. */
export function CrewTerms({ project: { id: projectId, temporaryCrew = [] }, member }: CrewTermsProps) {
  const { t } = useTranslation()
  const { canViewBudget, isOwner } = useProjectAccess(projectId)
  const contacts = useAddressBook()
  // Built again only when the address book changes, not with each edit of the member.
  const contactOf = useMemo(() => contactsOfCrew(contacts), [contacts])
  const temporary = temporaryCrew.find(({ id }) => id === member.id)
  // A temporary member without a stored mode counts as booked for a period.
  const booking: Booking = temporary ? (temporary.dateMode ?? 'range') : 'all'
  // Takes a function from project to project, so an edit works on the project that updateProject
  // passes in and not on the one of this render. The key joins member and field, as in
  // 'crew:n:startDate', which keeps the edits of different fields apart.
  const change = (field: string, edit: (project: Project) => Project) =>
    updateProject(projectId, edit, {
      actionDescription: t('project.crew.edited', 'Edit crew'),
      historyKey: `crew:${member.id}:${field}`,
    })
  const set = (fields: Partial<TemporaryCrewMember>) => {
    // Runs over both lists, as the caller need not know where the member stands. A list that is
    // missing stays undefined instead of becoming an empty one.
    const edited = <Member extends TemporaryCrewMember>(list: Member[] | undefined) =>
      list?.map((one): Member => (one.id === member.id ? { ...one, ...fields } : one))
    change(Object.keys(fields).join(), (project) => ({
      ...project,
      crew: edited(project.crew),
      temporaryCrew: edited(project.temporaryCrew),
    }))
  }
  // Without any day there is still one blank row to type into. That blank is not stored by itself:
  // the first input turns [''] into the typed day, and removing the only day stores [] and shows
  // the blank row again.
  const days = member.specificDates?.length ? member.specificDates : ['']
  // An emptied rate is stored as undefined, while 0 is kept as a rate. Own labour counts as off
  // unless it is exactly true. The food of the linked contact is passed along as inherited, and a
  // contactId that the address book cannot find is reported as unknown, which an empty one is not.
  return (
    <div className="crew-fields">
      <Segmented
        label={t('project.crew.booked', 'Booked for')}
        value={booking}
        onChange={(next) => change('booking', (project) => withBooking(project, member.id, next))}
        segments={[
          { value: 'all', label: t('project.crew.wholeShoot', 'Whole shoot') },
          { value: 'range', label: t('project.crew.period', 'Period') },
          { value: 'specific', label: t('project.crew.singleDays', 'Single days') },
        ]}
      />
      {booking === 'range' && (
        <div className="pair">
          <DayField
            label={t('project.crew.firstDay', 'First day')}
            value={member.startDate ?? ''}
            onChange={(startDate) => set({ startDate })}
          />
          <DayField
            label={t('project.crew.lastDay', 'Last day')}
            value={member.endDate ?? ''}
            min={member.startDate}
            onChange={(endDate) => set({ endDate })}
          />
        </div>
      )}
      {booking === 'specific' &&
        days.map((day, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a day is its place while it is typed
          <div key={index} className="pair">
            <DayField
              aria-label={t('project.crew.day', 'Day {number}', { number: index + 1 })}
              value={day}
              onChange={(next) => set({ specificDates: days.with(index, next) })}
            />
            <DeleteButton
              label={t('project.crew.removeDay', 'Remove day')}
              onDelete={() => set({ specificDates: days.filter((_, place) => place !== index) })}
            />
          </div>
        ))}
      {booking === 'specific' && (
        <Button data-edits icon={Plus} onClick={() => set({ specificDates: [...days, ''] })}>
          {t('project.crew.addDay', 'Add day')}
        </Button>
      )}
      {/* Terms hold for single days too, and could not be removed if they were hidden then. */}
      {(booking === 'all' || Boolean(member.unavailablePeriods?.length)) && (
        <AwayPeriods
          periods={member.unavailablePeriods ?? []}
          onChange={(unavailablePeriods) => set({ unavailablePeriods })}
        />
      )}
      {canViewBudget && (
        <AmountField
          label={t('project.crew.dayRate', 'Day rate')}
          value={member.dayRate}
          onChange={(rate) => set({ dayRate: rate ?? undefined })}
        />
      )}
      {/* Others are paid by the owner, whose budget would leave them out. */}
      {isOwner && (
        <ToggleSwitch
          label={t('project.crew.ownLabour', 'My own work: no cost in the budget')}
          checked={member.ownLabour === true}
          onChange={() => set({ ownLabour: !member.ownLabour })}
        />
      )}
      <DietaryFields
        profile={member.dietary}
        inherited={contactOf(member)?.dietary}
        isContactUnknown={Boolean(member.contactId) && !contacts.find(member.contactId)}
        onChange={(dietary) => set({ dietary })}
      />
    </div>
  )
}
