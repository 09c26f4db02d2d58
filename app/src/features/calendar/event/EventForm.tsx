import { dayMs, dayNumber } from '@common/wallTime'
import { Clock, Trash2 } from 'lucide-react'
import { Link } from 'react-router'
import { useProjectAccess } from '@/core/collab'
import { isScheduleType, scheduleTypes, typeLabel } from '@/data/calendar'
import { isTooLong, projectColorValue } from '@/data/projects'
import { useTranslation } from '@/i18n'
import {
  Button,
  ButtonLink,
  IconButton,
  Segmented,
  Select,
  TextArea,
  TextField,
  TimeInput,
} from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { placeOptions } from '@/shared/components/places'
import { useToday } from '@/shared/hooks/ui/useToday'
import type { Project } from '@/types'
import { inColor } from '../inColor'
import { useHoursLink } from '../useHoursLink'
import { type EventDraft, withName } from './eventDraft'
import { NextCall } from './NextCall'
import { OtherCalendars } from './OtherCalendars'
import './EventForm.css'

const noProject = 'none'
const mainPlace = 'main'

export interface EventFormProps {
  draft: EventDraft
  projects: readonly Project[]
  /** The form stands in the project itself, which needs no link there. */
  isInProject?: boolean
  onChange: (draft: EventDraft) => void
  onSave: () => void
  onRemove: () => void
  onClose: () => void
}

/** Name, kind, project and days of an event; Enter saves. */
export function EventForm({
  draft,
  projects,
  isInProject,
  onChange,
  onSave,
  onRemove,
  onClose,
}: EventFormProps) {
  const { t, tPlural } = useTranslation()
  const { entry, type, start, end, startTime } = draft
  const isOwn = type === 'event'
  const isSeries = entry?.source === 'event' && entry.isRepeated
  const project = projects.find(({ id }) => id === draft.projectId)
  const mayPlan = useProjectAccess(isOwn ? undefined : draft.projectId).canEdit
  const isReadOnly = !useProjectAccess(entry?.source === 'schedule' ? entry.recordId : undefined).canEdit
  const places = isOwn || type === 'travel' ? [] : (project?.productionHub?.shootLocations ?? [])
  const today = dayNumber(useToday())
  const hoursLinkOn = useHoursLink()
  // While a shoot goes on, today's hours are the ones to log.
  const goesOn = entry && entry.first < today && today <= entry.last
  const hoursLink =
    entry &&
    hoursLinkOn(entry.projectId, goesOn ? undefined : Math.max(entry.first, Math.min(entry.last, today)))
  const set = (fields: Partial<EventDraft>) => onChange({ ...draft, ...fields })
  const problem =
    (end && end < start && t('calendar.event.endsEarly', 'This is before the start.')) ||
    (isTooLong(start, end) && t('calendar.event.tooLong', 'More than a year. Check the year.'))
  const missing =
    (isOwn && !draft.name.trim() && t('calendar.event.needsName', 'Give it a name first.')) ||
    (!isOwn && !project && t('calendar.event.needsProject', 'Choose the project first.')) ||
    (!mayPlan && t('sharing.readOnly.refused', 'You can read this project, but not change it.')) ||
    (!start && t('calendar.event.needsDay', 'Choose the day first.')) ||
    problem ||
    undefined
  const count = dayNumber(end || start) - dayNumber(start) + 1

  return (
    <form
      className="event-form"
      noValidate
      onSubmit={(event) => {
        event.preventDefault()
        if (!missing) onSave()
      }}
    >
      <fieldset className="contents" disabled={isReadOnly}>
        {(!entry || isOwn) && (
          <TextField
            className="event-name"
            aria-label={t('calendar.event.name', 'Name')}
            placeholder={t('calendar.event.namePlaceholder', 'Name, or “Prep” and a project')}
            value={draft.name}
            onChange={(name) => onChange(withName(draft, name, projects))}
            autoFocus
            autoComplete="off"
          />
        )}
        {!isSeries && (
          <Segmented
            className="event-kinds"
            label={t('calendar.event.kind', 'Kind')}
            value={type}
            onChange={(next) => set({ type: next, isChosen: true })}
            segments={[
              { value: 'event', label: t('calendar.types.event', 'Own event') },
              ...scheduleTypes.map((value) => ({ value, label: typeLabel(value) })),
            ]}
          />
        )}
        <Select
          aria-label={t('calendar.event.project', 'Project')}
          placeholder={t('calendar.event.chooseProject', 'Choose a project')}
          value={project?.id ?? (isOwn ? noProject : null)}
          onChange={(id) => set({ projectId: id === noProject ? '' : id, locationId: '', isChosen: true })}
          options={[
            ...(isOwn ? [{ value: noProject, label: t('calendar.event.noProject', 'No project') }] : []),
            ...projects.map(({ id, name, color }) => ({
              value: id,
              label: name || t('project.untitled', 'Untitled project'),
              icon: <i className="dot" style={inColor(projectColorValue(color))} />,
            })),
          ]}
        />
        {!isSeries && (
          <div className="event-days">
            <DayField
              aria-label={t('calendar.event.start', 'First day')}
              value={start}
              onChange={(next) => {
                const length = dayNumber(end) - dayNumber(start)
                const moved = new Date((dayNumber(next) + length) * dayMs)
                // The length stays, as when it is dragged.
                set({
                  start: next,
                  end: Number.isNaN(moved.getTime()) ? end : moved.toISOString().slice(0, 10),
                })
              }}
            />
            <span aria-hidden="true">–</span>
            <DayField
              aria-label={t('calendar.event.end', 'Last day')}
              value={end}
              min={start}
              error={problem}
              onChange={(next) => set({ end: next })}
            />
          </div>
        )}
        {places.length > 1 && (
          <Select
            aria-label={t('calendar.event.location', 'Place')}
            value={places.some(({ id }) => id === draft.locationId) ? draft.locationId : mainPlace}
            onChange={(id) => set({ locationId: id === mainPlace ? '' : id })}
            options={[
              { value: mainPlace, label: t('calendar.event.mainPlace', 'Main place') },
              ...placeOptions(places, t),
            ]}
          />
        )}
        {isOwn && (
          <>
            {!isSeries && (
              <div className="event-days">
                <TimeInput
                  aria-label={t('calendar.event.from', 'From')}
                  value={startTime}
                  placeholder={t('calendar.event.allDay', 'All day')}
                  onChange={(next) => set({ startTime: next, ...(!next && { endTime: '' }) })}
                />
                <span aria-hidden="true">–</span>
                <TimeInput
                  aria-label={t('calendar.event.until', 'Until')}
                  value={draft.endTime}
                  disabled={!startTime}
                  onChange={(endTime) => set({ endTime })}
                />
              </div>
            )}
            {entry && (
              <>
                <TextField
                  aria-label={t('calendar.event.location', 'Place')}
                  placeholder={t('calendar.event.location', 'Place')}
                  value={draft.location}
                  onChange={(location) => set({ location })}
                />
                <TextArea
                  aria-label={t('calendar.event.notes', 'Notes')}
                  placeholder={t('calendar.event.notes', 'Notes')}
                  value={draft.notes}
                  onChange={(notes) => set({ notes })}
                />
              </>
            )}
          </>
        )}
      </fieldset>
      <p className="muted">
        {isSeries
          ? t('calendar.event.series', 'Repeats. Its days come from the calendar that it was taken from.')
          : tPlural('calendar.days', count > 0 ? count : 1, { one: '{count} day', other: '{count} days' })}
        {isScheduleType(type) && project && !isReadOnly && (
          <>
            {' · '}
            {t('calendar.event.changesSchedule', 'Changes the shoot schedule of {name}.', {
              name: project.name,
            })}
          </>
        )}
      </p>
      {entry && !isSeries && (
        <OtherCalendars draft={draft} place={places.find(({ id }) => id === draft.locationId)} />
      )}
      {entry && project && <NextCall entry={entry} project={project} />}
      {hoursLink && (
        <ButtonLink icon={Clock} size="sm" className="log-hours" to={hoursLink}>
          {t('calendar.logHours', 'Log hours')}
        </ButtonLink>
      )}
      <footer>
        {entry && !isReadOnly && (
          <IconButton icon={Trash2} label={t('calendar.event.remove', 'Remove')} onClick={onRemove} />
        )}
        {entry && project && !isInProject && (
          <Link className="ui-button quiet" to={`/project/${project.id}?tab=general`}>
            {t('calendar.event.openProject', 'Open project')}
          </Link>
        )}
        <span className="grow" />
        <Button onClick={onClose}>{isReadOnly ? t('ui.close', 'Close') : t('ui.cancel', 'Cancel')}</Button>
        {!isReadOnly && (
          <Button variant="primary" type="submit" disabledReason={missing || undefined}>
            {entry ? t('calendar.event.save', 'Save') : t('calendar.event.add', 'Add')}
          </Button>
        )}
      </footer>
    </form>
  )
}
