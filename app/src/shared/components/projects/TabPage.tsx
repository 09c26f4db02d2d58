import { Ellipsis } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'
import { IconButton, Menu, type MenuItem } from '@/shared/components'
import './TabPage.css'

interface TabPageProps {
  title: ReactNode
  /** Views and filters, which stand beside the title. */
  views?: ReactNode
  /** Buttons for what most people come for, at the right end of the line. */
  actions?: ReactNode
  /** All other actions, behind "…". */
  more?: readonly MenuItem[]
  /** The answer to what is entered here; phones show it first. */
  aside?: ReactNode
  children: ReactNode
}

/** A project's tab, or a section of one: a line with title and tools, a list, and its result beside it. */
export function TabPage({ title, views, actions, more, aside, children }: TabPageProps) {
  const { t } = useTranslation()
  return (
    <section className="tab-page">
      <div className="tools">
        <h2>{title}</h2>
        {views}
        <span className="grow" />
        {actions}
        {more && <Menu trigger={<IconButton icon={Ellipsis} label={t('ui.more', 'More')} />} items={more} />}
      </div>
      <div className={aside ? 'columns has-aside' : 'columns'}>
        <div className="main">{children}</div>
        {aside && <aside>{aside}</aside>}
      </div>
    </section>
  )
}
