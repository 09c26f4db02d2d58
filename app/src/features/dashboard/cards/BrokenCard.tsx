import { Link } from 'react-router'
import { useTranslation } from '@/i18n'
import type { Project } from '@/types'
import './ProjectCard.css'

/** Stands in for a card that cannot be drawn, so that all others can. */
export function BrokenCard({ project: { id, name } }: { project: Project }) {
  const { t } = useTranslation()
  return (
    <li className="ui-card project-card" data-project={id}>
      <h2 className="clip">
        <Link to={`/project/${id}`}>{String(name || t('project.untitled', 'Untitled project'))}</Link>
      </h2>
      <p className="muted">
        {t(
          'dashboard.brokenCard',
          'This card can’t be shown. “Check” under Backup & Data looks for the damage.',
        )}
      </p>
    </li>
  )
}
