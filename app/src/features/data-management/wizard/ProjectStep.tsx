/*
 * Offers three ways to say what is copied for, and each ends in onChoose with the id of a data
 * project. An existing entry passes its id directly. A planned project without an entry first gets
 * one through dataProjectFor, and a typed name gets one through addDataProject. Only the typed
 * name is state of this component; the choice itself is kept by the parent.
 */
import { Check, Plus } from 'lucide-react'
import { useState } from 'react'
import { addDataProject, dataProjectFor, useDataProjects } from '@/core/data-management'
import { useRecords } from '@/core/records'
import { isLiveProject } from '@/data/projects'
import type { DataProject } from '@/data/records/dataProjects'
import { projects as projectRecords } from '@/data/records/projects'
import { useTranslation } from '@/i18n'
import { Button, TextField } from '@/shared/components'
import type { Project } from '@/types'
import './ProjectStep.css'

interface ProjectStepProps {
  /**
   * The present choice, marked in the list with a check; undefined before there is one.
   */
  dataProject: DataProject | undefined
  onChoose: (id: string) => void
}

/** What is copied for: a project that is planned here already, or any other name. */
export function ProjectStep({ dataProject, onChoose }: ProjectStepProps) {
  const { t } = useTranslation()
  const dataProjects = useDataProjects()
  const projects = useRecords(projectRecords)
  const [name, setName] = useState('')
  // Holds the ids of projects that a data project already points to. They are left out of the
  // second list, since they would otherwise be offered twice: with projects A, B and C, and an
  // entry linked to A, only B and C can follow.
  const linked = new Set(dataProjects.map(({ dashboardProjectId }) => dashboardProjectId))
  const others = projects.filter((project) => isLiveProject(project) && !linked.has(project.id))
  // The id comes from the data project, not from the project that was pressed, so onChoose has to
  // wait for the promise.
  const choose = (project: Project) => void dataProjectFor(project).then(({ id }) => onChoose(id))

  return (
    <section className="ui-card project-step">
      <h2>{t('dataManagement.project.heading', 'What do you copy for?')}</h2>
      {dataProjects.length > 0 && (
        <ul>
          {dataProjects.map((entry) => (
            <li key={entry.id}>
              <button
                type="button"
                aria-pressed={entry.id === dataProject?.id}
                onClick={() => onChoose(entry.id)}
              >
                <b className="clip">{entry.name}</b>
                {entry.id === dataProject?.id && <Check />}
              </button>
            </li>
          ))}
        </ul>
      )}
      {others.length > 0 && (
        <>
          <h3 className="muted">{t('dataManagement.project.planned', 'Nothing copied yet')}</h3>
          <ul>
            {others.map((project) => (
              <li key={project.id}>
                <button type="button" onClick={() => choose(project)}>
                  <span className="clip">{project.name}</span>
                </button>
              </li>
            ))}
          </ul>
        </>
      )}
      <form
        className="line"
        onSubmit={(event) => {
          // Keeps the browser from submitting the form itself, which would reload the page.
          event.preventDefault()
          // Adding is synchronous, so the new id is chosen at once. A name of nothing but spaces
          // trims to an empty string and adds nothing, the same test that disables the button.
          if (name.trim()) onChoose(addDataProject({ name }).id)
        }}
      >
        <TextField
          className="grow"
          aria-label={t('dataManagement.project.name', 'Name of the production')}
          placeholder={t('dataManagement.project.other', 'Another production')}
          value={name}
          onChange={setName}
        />
        <Button type="submit" icon={Plus} disabled={!name.trim()}>
          {t('dataManagement.project.add', 'Add')}
        </Button>
      </form>
    </section>
  )
}
