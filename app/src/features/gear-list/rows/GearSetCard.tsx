/*
 * Draws a set's header above a plain list of its items, between an optional badge and footer. The
 * header's props are passed on whole, and the card reads the group and the folding from the same
 * object.
 */
import type { ReactNode } from 'react'
import { ComponentSubList } from './ComponentSubList'
import { GearSetHeader, type GearSetHeaderProps } from './GearSetHeader'
import './GearSetCard.css'

interface GearSetCardProps extends GearSetHeaderProps {
  badge?: ReactNode
  footer?: ReactNode
}

/** A gear set as one thing: what it consists of is listed, not edited. */
export function GearSetCard({ badge, footer, ...header }: GearSetCardProps) {
  const { group, isCollapsed, t } = header
  // Folding hides the list alone: a badge or footer still keeps the body.
  const hasRows = !isCollapsed && group.items.length > 0
  return (
    <div className="gear-set" data-testid="gear-set-card">
      <GearSetHeader {...header} />
      {(badge || footer || hasRows) && (
        <div className="gear-set-body">
          {badge}
          {hasRows && <ComponentSubList components={group.items} itemName={group.setName} t={t} />}
          {footer}
        </div>
      )}
    </div>
  )
}
