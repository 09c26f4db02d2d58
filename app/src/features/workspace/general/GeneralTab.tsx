/*
 * Shows and edits the fields of a whole project: name, client, location, color, notes, schedule
 * and places. The project comes from the store, and each field that is wired up here sends its
 * change through `set`, which merges it into the current project and names the step for the
 * history. The tab keeps no copy of the values, so what is shown follows the store. Navigation
 * state can also ask for the cursor to be put on the first shooting day.
 */
import { useEffect, useRef } from 'react'
import { useLocation, useNavigationType } from 'react-router'
import { useProjectAccess } from '@/core/collab'
import { updateProject, useProject } from '@/core/projects'
import { listShootingDays, type ProjectColor, projectColors } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { TextArea, TextField } from '@/shared/components'
import { CoEdited } from '@/shared/components/collab/CoEdited'
import { HotelsEditor, LocationsEditor, OfficeField } from '@/shared/components/places'
import { ClientField } from '@/shared/components/projects/ClientField'
import { ColorField } from '@/shared/components/projects/ColorField'
import { FreeDaysFields } from '@/shared/components/projects/FreeDaysFields'
import type { ProjectTabProps } from '@/shared/contexts/registries'
import { text } from '@/shared/utils/shape'
import type { Project } from '@/types'
import { ReadyCard } from './ReadyCard'
import { ShootScheduleFields } from './ShootScheduleFields'
import './GeneralTab.css'

/** Puts the cursor where the first shooting day goes, for whoever comes by the dates in the project's head. */
function useDatesRequest() {
  // `key` differs for each navigation, even to the same address, which lets a second press run the
  // effect again.
  const { key, state } = useLocation()
  // Location state may be null or hold something else, so only an exact `true` counts.
  const isWanted = state?.wantsDates === true
  // A reload, or the way back, leads to the same address with the same state.
  const isArrival = useNavigationType() !== 'POP'
  // Sits on the schedule card and limits the search for the field to it.
  const section = useRef<HTMLElement>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: each press asks anew, also on this tab
  useEffect(() => {
    // The first input in the shooting periods is the start of their first row. Where there is
    // none, for instance while the project is missing, nothing happens.
    if (isWanted && isArrival)
      section.current?.querySelector<HTMLElement>('[data-periods="shootingPeriods"] input')?.focus()
  }, [key, isWanted, isArrival])
  return section
}

/** What belongs to the whole project: its name and look, when and where it shoots. */
export default function GeneralTab({ projectId }: ProjectTabProps) {
  const { t } = useTranslation()
  const project = useProject(projectId)
  const { canEdit } = useProjectAccess(projectId)
  const dates = useDatesRequest()
  // Has to stay below the hooks, which must run in the same order on every render.
  if (!project) return null

  // Merges into `current`, not into the project of this render, so other fields that changed in
  // the meantime are kept. The history key is built from the field names: `{ notes }` gives
  // "general:notes", and an object with a and b gives "general:a,b". Edits of the same field thus
  // share a key, while edits of different fields don't.
  const set = (fields: Partial<Project>, action: string) => {
    updateProject(projectId, (current) => ({ ...current, ...fields }), {
      actionDescription: action,
      historyKey: `general:${Object.keys(fields).join()}`,
    })
  }
  // A project without a hub has neither list; the checks below treat a missing list like an empty
  // one.
  const { shootLocations, hotels } = project.productionHub ?? {}
  // Keeps the free-day fields visible while an exclusion is on, even if no period is longer than a
  // day. Otherwise the setting would still apply with nothing here to show it.
  const hasFreeDays = project.excludeWeekendsFromCalendar || project.excludeHolidaysFromCalendar
  // Lets people who can't edit see the places card when it has something to show; editors get it
  // empty too.
  const hasPlaces = !!shootLocations?.length || !!hotels?.length
  // A missing or unknown color is shown as blue. This is for display only: the project keeps its
  // value until somebody picks a color.
  const color = projectColors.find((known) => known === project.color) ?? 'blue'
  // To count one period, `listShootingDays` gets a copy of the project with that period alone, so
  // the project's free-day settings apply but its other periods don't add to the count. Without an
  // exclusion, the free-day fields need a period that ends after it starts: 2027-01-04 to
  // 2027-01-06 shows them, a single day doesn't. The days are compared as text, which works
  // because year, month and day stand in that order.
  return (
    <div className="general">
      <ReadyCard project={project} />
      <section className="ui-card">
        <h2>{t('project.general.project', 'Project')}</h2>
        <div className="basics">
          <CoEdited id="project.name">
            <TextField
              label={t('dashboard.form.name', 'Name')}
              value={project.name}
              placeholder={t('project.untitled', 'Untitled project')}
              // A name of blanks would look like none, and not count as none.
              onChange={(name) =>
                set({ name: name.trimStart() }, t('project.general.named', 'Rename project'))
              }
              autoComplete="off"
            />
          </CoEdited>
          <CoEdited id="project.client">
            <ClientField
              client={project.client ?? ''}
              contactId={project.productionContactId}
              onChange={(client) => set(client, t('project.general.clientSet', 'Change client'))}
            />
          </CoEdited>
          <CoEdited id="project.location">
            <TextField
              label={t('project.general.location', 'Location')}
              value={text(project.location)}
              onChange={(location) => set({ location }, t('project.general.locationSet', 'Change location'))}
              autoComplete="off"
            />
          </CoEdited>
          <CoEdited id="project.color">
            <ColorField
              value={color}
              onChange={(next: ProjectColor) =>
                set({ color: next }, t('project.general.colorSet', 'Change color'))
              }
            />
          </CoEdited>
          <CoEdited id="project.notes" className="notes">
            <TextArea
              label={t('project.general.notes', 'Notes')}
              hint={t('project.general.notesHint', 'Printed on the gear list when you want that.')}
              value={text(project.notes)}
              onChange={(notes) => set({ notes }, t('project.general.notesSet', 'Edit notes'))}
            />
          </CoEdited>
        </div>
      </section>
      <section ref={dates} className="ui-card">
        <h2>{t('project.shootSchedule.title', 'Shoot schedule')}</h2>
        <ShootScheduleFields
          t={t}
          schedule={project.shootSchedule}
          readOnly={!canEdit}
          onChange={(shootSchedule) =>
            set({ shootSchedule }, t('project.shootSchedule.edited', 'Change schedule'))
          }
          countShootingDays={(period) =>
            listShootingDays({
              ...project,
              shootSchedule: { prepPeriods: [], shootingPeriods: [period], returnDays: [] },
            }).length
          }
        />
        {(hasFreeDays || project.shootSchedule?.shootingPeriods.some(({ start, end }) => end > start)) && (
          <div className="free-days">
            <FreeDaysFields project={project} />
          </div>
        )}
      </section>
      {(canEdit || hasPlaces) && (
        <section className="ui-card">
          <h2>{t('places.title', 'Places')}</h2>
          <div className="grid grid-cols-1 gap-4">
            <LocationsEditor projectId={projectId} />
            <HotelsEditor projectId={projectId} />
            {!!shootLocations?.length && <OfficeField projectId={projectId} />}
          </div>
        </section>
      )}
    </div>
  )
}
