import { TriangleAlert } from 'lucide-react'
import { Link } from 'react-router'
import { useTranslation } from '@/i18n'
import { useMissingItems } from '@/shared/hooks/projects/useMissingItems'

/** How many things of a project never came back; leads to its return checklist. */
export function MissingItemsBadge({ projectId }: { projectId: string }) {
  const { tPlural } = useTranslation()
  const missing = useMissingItems([projectId])
  if (!missing.length) return null
  return (
    <Link to={`/project/${projectId}?tab=budget`} className="ui-badge tone-warning">
      <TriangleAlert />
      {tPlural('checklists.missing.badge', missing.length, {
        one: '{count} missing',
        other: '{count} missing',
      })}
    </Link>
  )
}
