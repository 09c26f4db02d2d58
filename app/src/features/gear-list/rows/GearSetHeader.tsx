/*
 * Draws the head of a gear set: a button that folds it, and up to two more to sync or ungroup it.
 * It keeps no state: the folding comes in as `isCollapsed`, and a press goes out through
 * `onToggle`.
 */
import { ChevronDown, RefreshCw, Ungroup } from 'lucide-react'
import type { Translate } from '@/i18n'
import { Badge, IconButton } from '@/shared/components'
import type { GearItem } from '@/types'
import './GearSetHeader.css'

export interface GearSetGroup {
  setName: string
  /**
   * The head shows the length of this list, not the sum of the quantities.
   */
  items: readonly GearItem[]
}

export interface GearSetHeaderProps {
  group: GearSetGroup
  isCollapsed: boolean
  /** The set itself is gone or not here: its rows can't be brought in line with it. */
  isLegacy?: boolean
  onToggle: () => void
  /**
   * The button is drawn only with a handler and outside read-only; a legacy set can still be
   * ungrouped.
   */
  onUngroup?: () => void
  /**
   * Has no effect for a legacy set, whose button is hidden even if a handler is given.
   */
  onSyncSet?: () => void
  readOnly?: boolean
  t: Translate
}

export function GearSetHeader({
  group,
  isCollapsed,
  isLegacy = false,
  onToggle,
  onUngroup,
  onSyncSet,
  readOnly = false,
  t,
}: GearSetHeaderProps) {
  return (
    <div className="gear-set-head">
      <button type="button" className="ui-fold" aria-expanded={!isCollapsed} onClick={onToggle}>
        <ChevronDown />
        <b className="clip">{group.setName}</b>
        <span className="muted">{group.items.length}</span>
        <Badge>{t('gearList.set.badge', 'Set')}</Badge>
      </button>
      {!readOnly && !isLegacy && onSyncSet && (
        <IconButton
          data-edits
          size="sm"
          icon={RefreshCw}
          label={t('gearList.set.sync', 'Update from your gear set')}
          onClick={onSyncSet}
        />
      )}
      {!readOnly && onUngroup && (
        <IconButton
          data-edits
          size="sm"
          icon={Ungroup}
          label={t('gearList.set.ungroup', 'Ungroup set')}
          onClick={onUngroup}
        />
      )}
    </div>
  )
}
