import type { ReactNode } from 'react'
import { useTopLine } from '@/shared/contexts/topLine'
import { classNames } from '@/shared/utils/classNames'
import { Breadcrumbs, type Crumb } from './Breadcrumbs'
import './PageHeader.css'

interface PageHeaderProps {
  title: ReactNode
  subtitle?: ReactNode
  breadcrumbs?: readonly Crumb[]
  /** At the right end; one primary button at most. */
  actions?: ReactNode
  className?: string
}

/** Phones and tablets show the title in the line above the page instead. */
export function PageHeader({ title, subtitle, breadcrumbs, actions, className }: PageHeaderProps) {
  useTopLine({ title: typeof title === 'string' ? title : undefined })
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
