import { ChevronRight } from 'lucide-react'
import { Link } from 'react-router'
import { useTranslation } from '@/i18n'
import './Breadcrumbs.css'

export interface Crumb {
  label: string
  /** Address of the page. The last entry is the page itself, and needs none. */
  to?: string
}

/** The pages above this one, as links. */
export function Breadcrumbs({ items }: { items: readonly Crumb[] }) {
  const { t } = useTranslation()
  return (
    <nav aria-label={t('ui.breadcrumbs', 'Breadcrumbs')} className="ui-crumbs">
      <ol>
        {items.map((crumb, index) => {
          const last = index === items.length - 1
          return (
            <li key={`${crumb.to}-${crumb.label}`}>
              {index > 0 && <ChevronRight />}
              {crumb.to && !last ? (
                <Link to={crumb.to}>{crumb.label}</Link>
              ) : (
                <span aria-current={last ? 'page' : undefined}>{crumb.label}</span>
              )}
            </li>
          )
        })}
      </ol>
    </nav>
  )
}
