/*
 * Shows a dietary profile as badges, diets before allergies, with the notes behind them on
 * request. A missing profile or list counts as empty, and when nothing is left to show, no element
 * is rendered, not even the wrapper.
 */
import { TriangleAlert } from 'lucide-react'
import { dietaryLabel } from '@/data/dietary'
import type { Translate } from '@/i18n'
import { classNames } from '@/shared/utils/classNames'
import type { DietaryProfile } from '@/types'
import { Badge } from './Badge'
import './Badge.css'

interface DietaryBadgesProps {
  profile: DietaryProfile | null | undefined
  t: Translate
  showNotes?: boolean
  className?: string
}

/** What somebody does not eat. */
export function DietaryBadges({ profile, t, showNotes = false, className }: DietaryBadgesProps) {
  const diets = profile?.diets ?? []
  const allergies = profile?.allergies ?? []
  // Notes made of blanks trim to "" and count as none. Without `showNotes`, a profile that holds
  // only notes shows nothing.
  const notes = showNotes ? profile?.notes?.trim() : ''
  if (!diets.length && !allergies.length && !notes) return null
  const allergyTitle = t('dietary.allergyBadgeTitle', 'Allergy / intolerance')
  return (
    <span className={classNames('ui-badges', className)}>
      {diets.map((diet) => (
        <Badge key={diet} tone="brand">
          {dietaryLabel(diet, 'diet', t)}
        </Badge>
      ))}
      {allergies.map((allergy) => (
        <Badge key={allergy} tone="warning" title={allergyTitle}>
          <TriangleAlert />
          <span className="sr-only">{allergyTitle}: </span>
          {dietaryLabel(allergy, 'allergy', t)}
        </Badge>
      ))}
      {notes && <small className="muted">{notes}</small>}
    </span>
  )
}
