import type { ReactNode } from 'react'
import { TopLineActions } from '@/shared/contexts/topLine'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { PageActions } from './PageActions'
import './PageHeader.css'

interface HeadActionsProps {
  /** "…" with what isn't the page's next step. */
  menu: ReactNode
  namesPaper?: boolean
}

/** The buttons at the end of a record's head. Phones and tablets have the menu in the line above the page. */
export function HeadActions({ menu, namesPaper }: HeadActionsProps) {
  const isWide = useMediaQuery('(min-width: 1024px)')
  if (!isWide) return <TopLineActions>{menu}</TopLineActions>
  return (
    <>
      {menu}
      <div className="ui-page-actions">
        <PageActions namesPaper={namesPaper} />
      </div>
    </>
  )
}
