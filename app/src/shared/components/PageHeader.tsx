import type { ReactNode } from 'react'
import { classNames } from '@/shared/utils/classNames'
import { Breadcrumbs, type Crumb } from './Breadcrumbs'

interface PageHeaderProps {
  title: ReactNode
  subtitle?: ReactNode
  breadcrumbs?: readonly Crumb[]
  /** At the right end; one primary button at most. */
  actions?: ReactNode
  className?: string
}

export function PageHeader({ title, subtitle, breadcrumbs, actions, className }: PageHeaderProps) {
  return (
    <header className={classNames('ui-page-header', className)}>
      <div className="grow">
        {breadcrumbs && breadcrumbs.length > 1 && <Breadcrumbs items={breadcrumbs} />}
        <h1>{title}</h1>
        {subtitle && <p className="secondary">{subtitle}</p>}
      </div>
      {actions && <div className="ui-page-actions">{actions}</div>}
    </header>
  )
}
