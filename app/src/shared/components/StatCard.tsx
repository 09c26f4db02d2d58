import type { ReactNode } from 'react'
import { classNames } from '@/shared/utils/classNames'
import './StatCard.css'

const variants = ['info', 'success', 'warning', 'danger', 'neutral'] as const

interface StatCardProps {
  /** A rendered icon. */
  icon?: ReactNode
  label: ReactNode
  value: ReactNode
  subtext?: ReactNode
  /** Tint a card only when it asks for something. */
  variant?: (typeof variants)[number]
}

/** One figure with what it counts. */
export function StatCard({ icon, label, value, subtext, variant = 'neutral' }: StatCardProps) {
  return (
    <div className={classNames('ui-card ui-stat', variants.includes(variant) ? variant : 'neutral')}>
      <div className="label">
        {icon}
        <span className="caps">{label}</span>
      </div>
      <div className="value">{value}</div>
      {subtext && <p>{subtext}</p>}
    </div>
  )
}
