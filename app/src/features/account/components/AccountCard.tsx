import { type ReactNode, useId } from 'react'
import type { IconComponent } from '@/shared/components'
import { classNames } from '@/shared/utils/classNames'
import './AccountCard.css'

interface AccountCardProps {
  /** Links lead to the card by this id. */
  id: string
  title: string
  text?: ReactNode
  /** The button at the end of the head. */
  action?: ReactNode
  children?: ReactNode
}

/** A card of the account, with a head and rows. */
export function AccountCard({ id, title, text, action, children }: AccountCardProps) {
  const headingId = useId()
  return (
    <section id={id} className="ui-card account-card" aria-labelledby={headingId}>
      <div className="head">
        <div className="grow">
          <h2 id={headingId}>{title}</h2>
          {text && <p>{text}</p>}
        </div>
        {action}
      </div>
      <ul>{children}</ul>
    </section>
  )
}

interface AccountRowProps {
  icon: IconComponent
  title: ReactNode
  text?: ReactNode
  /** The row asks somebody to do something. */
  isLow?: boolean
  /** The control at the end of the row. */
  children?: ReactNode
}

export function AccountRow({ icon: Icon, title, text, isLow, children }: AccountRowProps) {
  return (
    <li className={classNames('account-row', isLow && 'is-low')}>
      <Icon />
      <span className="text">
        <b>{title}</b>
        {text && <small>{text}</small>}
      </span>
      {children}
    </li>
  )
}
