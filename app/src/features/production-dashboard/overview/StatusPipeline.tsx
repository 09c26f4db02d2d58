import { stageOf, summaryOf } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { Status, type StatusLevel } from '@/shared/components'
import { stageLabel } from '@/shared/components/projects/stageLabel'
import { useDayOfShoot } from '@/shared/hooks/projects/useDayOfShoot'
import type { GearStatus, Project } from '@/types'
import { Widget } from '../Widget'
import './StatusPipeline.css'

const levels: Record<GearStatus, StatusLevel> = {
  needed: 'ring',
  requested: 'half',
  approved: 'full',
  canceled: 'struck',
}
const statuses = ['needed', 'requested', 'approved', 'canceled'] as const

/** How far the production and its gear list have come, in items as the figure above it counts them. */
export function StatusPipeline({ project }: { project: Project }) {
  const { t } = useTranslation()
  const items = [...project.categories, ...project.temporaryGear].flatMap((category) => category.items)
  const counts = statuses.map((status) => items.filter((item) => (item.status ?? 'needed') === status).length)
  const labels = {
    needed: t('status.needed', 'Needed'),
    requested: t('status.requested', 'Requested'),
    approved: t('status.approved', 'Approved'),
    canceled: t('status.canceled', 'Canceled'),
  }
  const stage = stageOf(summaryOf(project), useDayOfShoot([project])(project))
  return (
    <Widget
      title={t('dashboard.widgets.statusPipeline', 'Status Pipeline')}
      detail={stage && stageLabel(stage, t)}
    >
      {stage === 'wrapped' ? (
        <p className="muted">
          {t('productionDashboard.gearIsBack', 'The job is done: no gear is needed any more.')}
        </p>
      ) : items.length ? (
        <>
          <div className="status-pipeline" aria-hidden="true">
            {statuses.map((status, index) => (
              <i key={status} className={status} style={{ flexGrow: counts[index] }} />
            ))}
          </div>
          <ul className="status-counts">
            {statuses.map((status, index) => (
              <li key={status}>
                <Status level={levels[status]} compact={false}>
                  <b>{counts[index]}</b> {labels[status]}
                </Status>
              </li>
            ))}
          </ul>
        </>
      ) : (
        <p className="muted">{t('productionDashboard.noGear', 'The gear list is still empty.')}</p>
      )}
    </Widget>
  )
}
