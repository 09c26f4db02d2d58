/*
 * Draws one project as a draggable card. Cameras, item count and dates come from its summary,
 * which together with `today` also gives the shoot day and the stage. The card keeps no state of
 * its own: selection, armed deletion and request count arrive as props, so the memo can skip it
 * while they stay equal. Its `data-project` and the link inside the `h2` are what the list's click
 * and key handlers look for, so both have to stay.
 */
import { Folder } from 'lucide-react'
import { memo, Suspense } from 'react'
import { Link } from 'react-router'
import { formatScheduleDateLabel, type ProjectSummary, stageOf, stripOf, summaryOf } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { Badge, ScheduleStrip, Slate, SlateCell, Tapes } from '@/shared/components'
import { ageText } from '@/shared/components/ageText'
import { ActionsOnFirstPress } from '@/shared/components/OnFirstPress'
import { stageLabel } from '@/shared/components/projects/stageLabel'
import type { ProjectFolder } from '@/shared/hooks/projects/useFolders'
import { classNames } from '@/shared/utils/classNames'
import type { Project } from '@/types'
import type { Board } from '../boardContext'
import { ProjectMenu, ReadyMark } from '../onDemand'
import { SelectMark } from './SelectMark'
import './ProjectCard.css'

export interface ProjectCardProps {
  /**
   * The memo compares it by reference, so an edit shows only when it brings a new object.
   */
  project: Project
  /** The day that the project works on, "YYYY-MM-DD". */
  today: string
  /** Named where projects of several folders stand together. */
  folder?: ProjectFolder
  isSelected: boolean
  /** The Delete key was pressed once. */
  isArmed?: boolean
  /** How many changes this person is asked for. */
  requestCount?: number | undefined
  /** Has to stay the same function, or every card renders again. */
  onToggle: Board['toggle']
}

/** A project on the dashboard. It renders again only when the project itself changes. */
export const ProjectCard = memo(function ProjectCard({
  project,
  today,
  folder,
  isSelected,
  isArmed = false,
  requestCount = 0,
  onToggle,
}: ProjectCardProps) {
  const { t, tPlural } = useTranslation()
  const summary = summaryOf(project)
  // With `||` an empty name gets the substitute, too, which `??` would let through.
  const name = project.name || t('project.untitled', 'Untitled project')
  // Counts from 1, and 0 means that today is no shooting day: the second of four days has index 1
  // and gives 2, a day that isn't among them has index -1 and gives 0.
  const shootDay = summary.shootingDays.indexOf(today) + 1
  const stage = stageOf(summary, today)
  // The links inside are `draggable={false}`, or a drag that starts on the name would take the
  // link instead of the card. The select mark is left out of the tab order, since Space on the
  // name toggles the card already. An armed card shows its question where the edit time stands, as
  // an alert, so that screen readers announce it.
  return (
    <li
      className={classNames('ui-card project-card', shootDay > 0 && 'is-live', isSelected && 'is-selected')}
      data-project={project.id}
      draggable
    >
      <header>
        <SelectMark {...{ project, name, isSelected, onToggle }} tabIndex={-1} />
        <div className="grow">
          <h2 className="clip">
            <Link to={`/project/${project.id}`} draggable={false} title={name}>
              {name}
            </Link>
          </h2>
          <p className="clip muted">
            {[project.client, stage && stageLabel(stage, t)].filter(Boolean).join(' · ')}
            {folder && (
              <span className="in-folder">
                <Folder style={{ color: folder.color }} aria-hidden="true" />
                {folder.name}
              </span>
            )}
          </p>
        </div>
        {requestCount > 0 && (
          <Link className="requests-badge" to={`/project/${project.id}?request`} draggable={false}>
            <Badge tone="warning">
              {tPlural('changeRequests.waiting', requestCount, {
                one: '{count} change request',
                other: '{count} change requests',
              })}
            </Badge>
          </Link>
        )}
        <CardMenu projectId={project.id} name={name} />
      </header>
      <div className="mini">
        {summary.cameras.length > 0 && <Tapes cameras={summary.cameras} />}
        <span className="grow">
          {tPlural('dashboard.items', summary.itemCount, { one: '{count} item', other: '{count} items' })}
        </span>
        <span>{summary.dateText}</span>
      </div>
      <Facts summary={summary} shootDay={shootDay} />
      <div className="sched" title={formatScheduleDateLabel(project.shootSchedule?.shootingPeriods)}>
        <ScheduleStrip {...stripOf(summary, today)} />
        <span>{summary.dateText || t('dashboard.noDates', 'No dates yet')}</span>
      </div>
      <footer>
        <Suspense fallback={null}>
          <ReadyMark project={project} />
        </Suspense>
        {isArmed ? (
          <b className="edited text-error" role="alert">
            {t('dashboard.pressAgain', 'Press Delete again')}
          </b>
        ) : (
          <span className="muted edited">
            {project.lastEdited &&
              t('dashboard.edited', 'Edited {age}', { age: ageText(t, project.lastEdited) })}
          </span>
        )}
      </footer>
    </li>
  )
})

/**
 * `shootDay` is the day counted from 1, or 0 when today is none.
 */
function Facts({ summary, shootDay }: { summary: ProjectSummary; shootDay: number }) {
  const { t, tPlural } = useTranslation()
  const total = summary.shootingDays.length
  // The last cell has three cases and relies on 0 being falsy: day 2 of 5 shows 2 with “of 5” as
  // its unit, 0 with five days planned shows “5 days”, and no days at all show a dash.
  return (
    <Slate>
      <SlateCell className="grow" caption={t('dashboard.facts.cameras', 'Cameras')}>
        {summary.cameras.length ? <Tapes cameras={summary.cameras} /> : <span className="muted">–</span>}
      </SlateCell>
      <SlateCell caption={t('dashboard.facts.items', 'Items')}>{summary.itemCount}</SlateCell>
      <SlateCell
        caption={t('dashboard.facts.shootDay', 'Shoot day')}
        unit={shootDay > 0 && t('dashboard.facts.of', 'of {total}', { total })}
      >
        {shootDay || (
          <span className="planned">
            {total
              ? tPlural('dashboard.facts.days', total, { one: '{count} day', other: '{count} days' })
              : '–'}
          </span>
        )}
      </SlateCell>
    </Slate>
  )
}

/**
 * `ProjectMenu` reads the board context and would render with every change of the board. Behind
 * the first press it isn't part of the card until somebody wants it, and then it opens by itself.
 */
function CardMenu({ projectId, name }: { projectId: string; name: string }) {
  const { t } = useTranslation()
  return (
    <ActionsOnFirstPress label={t('dashboard.menu.label', 'Actions for {name}', { name })}>
      {(trigger) => <ProjectMenu trigger={trigger} projectId={projectId} />}
    </ActionsOnFirstPress>
  )
}
