import { Redo2, Share2, Undo2 } from 'lucide-react'
import { type CSSProperties, memo } from 'react'
import { Link } from 'react-router'
import { useProject } from '@/core/projects'
import { useAppStateShallow } from '@/core/state'
import { projectColorValue, readyPartsOf, readyPercent, stripOf, summaryOf } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { Button, IconButton, ScheduleStrip, Slate, SlateCell, Tapes } from '@/shared/components'
import { AfterFrame } from '@/shared/components/AfterFrame'
import { PeopleHere } from '@/shared/components/collab/PeopleHere'
import { TabAction } from '@/shared/components/PageActions'
import { ChangeFigures } from '@/shared/components/projects/ChangeFigures'
import { MissingItemsBadge } from '@/shared/components/projects/MissingItemsBadge'
import { ReadyMark } from '@/shared/components/projects/ReadyMark'
import { useDayOfShoot } from '@/shared/hooks/projects/useDayOfShoot'
import { useProjectChanges } from '@/shared/hooks/projects/useProjectChanges'
import { useUndoRedo } from '@/shared/hooks/projects/useUndoRedo'
import { openSharing } from '@/shared/services/shareRequest'
import type { Project } from '@/types'
import { ChatButton } from './ChatButton'
import { TabTour } from './TabTour'
import { WorkspaceMenu } from './WorkspaceMenu'
import './WorkspaceHeader.css'

/** The project's slate: what it is, where the shoot stands, and what can be done with all of it. */
export function WorkspaceHeader({ projectId }: { projectId: string }) {
  const { t } = useTranslation()
  const { undo, redo, canUndo, canRedo } = useUndoRedo()
  return (
    <header className="workspace-slate">
      <Title projectId={projectId} />
      <Slate>
        <LateFacts projectId={projectId} />
        <Changes projectId={projectId} />
      </Slate>
      <div className="line actions">
        <PeopleHere />
        <MissingItemsBadge projectId={projectId} />
        <TabTour />
        <IconButton icon={Undo2} label={t('actions.undo', 'Undo')} disabled={!canUndo} onClick={undo} />
        <IconButton icon={Redo2} label={t('actions.redo', 'Redo')} disabled={!canRedo} onClick={redo} />
        <ChatButton projectId={projectId} />
        <WorkspaceMenu projectId={projectId} />
        <Button icon={Share2} data-tour="share-project" onClick={() => openSharing(projectId)}>
          {t('workspace.share', 'Share')}
        </Button>
        <TabAction />
      </div>
    </header>
  )
}

function Title({ projectId }: { projectId: string }) {
  const { t } = useTranslation()
  const { color, client, ...project } = useAppStateShallow(({ projects }) => {
    const { name, client, color } = projects.find(({ id }) => id === projectId) ?? {}
    return { name, client, color }
  })
  const name = project.name || t('project.untitled', 'Untitled project')
  return (
    <div className="title" style={{ '--p': projectColorValue(color) } as CSSProperties}>
      <h1 className="clip" title={name}>
        {name}
      </h1>
      {client && (
        <p className="clip muted" title={client}>
          {client}
        </p>
      )}
    </div>
  )
}

/** Facts that come a little later: typing never waits for them. */
const LateFacts = ({ projectId }: { projectId: string }) => (
  <AfterFrame value={useProject(projectId)}>{(project) => project && <Facts project={project} />}</AfterFrame>
)

const toDates = { to: '?tab=general', state: { wantsDates: true } }

const Facts = memo(function Facts({ project }: { project: Project }) {
  const { t, tPlural } = useTranslation()
  const today = useDayOfShoot([project])(project)
  const summary = summaryOf(project)
  const { shootingDays, cameras, dateText } = summary
  const shootDay = shootingDays.indexOf(today) + 1
  const total = shootingDays.length
  return (
    <>
      <SlateCell
        className="days"
        caption={
          <>
            <span>{t('dashboard.facts.shootDay', 'Shoot day')}</span>
            {dateText && (
              <Link {...toDates} className="dates" title={dateText}>
                {dateText}
              </Link>
            )}
          </>
        }
      >
        {shootDay > 0 && (
          <>
            {shootDay} <small>{t('dashboard.facts.of', 'of {total}', { total })}</small>
          </>
        )}
        {shootDay === 0 && total > 0 && (
          <span className="planned">
            {tPlural('dashboard.facts.days', total, { one: '{count} day', other: '{count} days' })}
          </span>
        )}
        {dateText ? (
          <ScheduleStrip {...stripOf(summary, today)} />
        ) : (
          <Link {...toDates} className="ui-button link">
            {t('workspace.addDates', 'Add dates')}
          </Link>
        )}
      </SlateCell>
      {readyPercent(readyPartsOf(project)) !== null && (
        <SlateCell className="preparation" caption={t('project.stage.prep', 'Preparation')}>
          <ReadyMark project={project} />
        </SlateCell>
      )}
      {cameras.length > 0 && (
        <SlateCell className="cameras" caption={t('dashboard.facts.cameras', 'Cameras')}>
          <Tapes cameras={cameras} />
        </SlateCell>
      )}
    </>
  )
})

function Changes({ projectId }: { projectId: string }) {
  const { t } = useTranslation()
  const changes = useProjectChanges(projectId)
  if (!changes) return null
  return (
    <SlateCell caption={t('workspace.since', 'Since v{version}', { version: changes.version })}>
      <ChangeFigures projectId={projectId} diff={changes.diff} />
    </SlateCell>
  )
}
