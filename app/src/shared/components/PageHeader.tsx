import type { ReactNode } from 'react'
import { useTopLine } from '@/shared/contexts/topLine'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { classNames } from '@/shared/utils/classNames'
import { Breadcrumbs, type Crumb } from './Breadcrumbs'
import { PageActions } from './PageActions'
import { TourHint } from './TourHint'
import './PageHeader.css'

interface PageHeaderProps {
  title: ReactNode
  subtitle?: ReactNode
  breadcrumbs?: readonly Crumb[]
  /** A `YearSwitch`, where the page tells of a year. It stands before all buttons. */
  year?: ReactNode
  /** Buttons at the right end, before those that the page registers by `usePageExport`. */
  actions?: ReactNode
  /** The blue button, of pages that have one of their own. It is the last one everywhere. */
  ownButton?: ReactNode
  /** Heads a part of a page, such as a project's tab: the page has its own title and blue button. */
  isPart?: boolean
  /** The tour that shows somebody around this page. */
  tour?: string
  className?: string
}

/** Phones and tablets show the title in the line above the page instead. */
export function PageHeader({
  title,
  subtitle,
  breadcrumbs,
  year,
  actions,
  ownButton,
  isPart = false,
  tour,
  className,
}: PageHeaderProps) {
  useTopLine({ title: typeof title === 'string' ? title : undefined })
  const isWide = useMediaQuery('(min-width: 1024px)')
  return (
    <header className={classNames('ui-page-header', className)}>
      <div className="grow">
        {breadcrumbs && breadcrumbs.length > 1 && <Breadcrumbs items={breadcrumbs} />}
        {isPart ? <h2>{title}</h2> : <h1>{title}</h1>}
        <TourHint tour={tour} />
        {subtitle && <div className="subtitle secondary">{subtitle}</div>}
      </div>
      <div className="ui-page-actions">
        {year}
        {actions}
        {isWide && !isPart && <PageActions namesPaper />}
        {ownButton}
      </div>
    </header>
  )
}
