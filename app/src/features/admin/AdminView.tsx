import type { ReactNode } from 'react'
import { PageHeader } from '@/shared/components'
import { useTopLine } from '@/shared/contexts/topLine'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import './AdminView.css'

export interface AdminViewProps {
  title: string
  /** Lead to the other parts of the page. */
  tabs?: ReactNode
}

/** A page for administrators, or a part of one, that is no list. */
export function AdminView({ title, tabs, children }: AdminViewProps & { children: ReactNode }) {
  const isWide = useMediaQuery('(min-width: 1024px)')
  useTopLine({ title, parent: '/help/knowledge-base' })
  return (
    <div className="admin-page">
      {isWide ? <PageHeader title={title} subtitle={tabs} /> : tabs && <div className="tabs">{tabs}</div>}
      {children}
    </div>
  )
}
