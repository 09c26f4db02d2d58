import type { ReactNode } from 'react'
import { Link, useLocation } from 'react-router'
import { useTranslation } from '@/i18n'
import { isEntryActive, type NavigationEntry } from './navigation'

interface SidebarLinkProps {
  entry: NavigationEntry
  /** Shows the icon without its word. */
  isRail?: boolean
  /** Stands below the line of its group, without an icon. */
  isNested?: boolean
  /** Stands at the end of the line. */
  children?: ReactNode
}

export function SidebarLink({ entry, isRail = false, isNested = false, children }: SidebarLinkProps) {
  const { t } = useTranslation()
  const { pathname } = useLocation()
  const title = t(`navigation.pages.${entry.page}`, entry.title)
  return (
    <Link
      to={entry.to}
      className={isNested ? 'nav-item is-nested' : 'nav-item'}
      aria-current={isEntryActive(entry, pathname) ? 'page' : undefined}
      aria-label={isRail ? title : undefined}
      title={isRail ? title : undefined}
    >
      {!isNested && <entry.icon size={16} strokeWidth={1.75} />}
      <span>{title}</span>
      {children}
    </Link>
  )
}
