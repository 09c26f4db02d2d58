import { TriangleAlert } from 'lucide-react'
import { Link } from 'react-router'
import { useTranslation } from '@/i18n'
import { ButtonLink } from '@/shared/components'
import { useMissingItems } from '@/shared/hooks/projects/useMissingItems'
import { returnChecklistPath } from '@/shared/utils/returnChecklistPath'
import './MissingItemsBadge.css'

interface MissingItemsBadgeProps {
  projectId: string
  /** Shows the number alone, as large as a thumb, for the line above the page. */
  isCompact?: boolean
}

/** How many things of a project never came back; leads to its return checklist. */
export function MissingItemsBadge({ projectId, isCompact = false }: MissingItemsBadgeProps) {
  const { tPlural } = useTranslation()
  const missing = useMissingItems([projectId])
  if (!missing.length) return null
  const to = returnChecklistPath(projectId)
  const text = tPlural('checklists.missing.badge', missing.length, {
    one: '{count} missing',
    other: '{count} missing',
  })
  return isCompact ? (
    <ButtonLink
      variant="quiet"
      icon={TriangleAlert}
      to={to}
      className="missing-items text-warning"
      aria-label={text}
    >
      {missing.length}
    </ButtonLink>
  ) : (
    <Link to={to} className="ui-badge tone-warning">
      <TriangleAlert />
      {text}
    </Link>
  )
}
