import type { ReactNode } from 'react'
import './TabPage.css'

interface TabPageProps {
  title: ReactNode
  /** Stands beside the title: views and filters. */
  views?: ReactNode
  /** At the right end of the line. */
  actions?: ReactNode
  /** The answer to what is entered here; phones show it first. */
  aside?: ReactNode
  children: ReactNode
}

/** A project's tab, or a section of one: a line with title and tools, a list, and its result beside it. */
export function TabPage({ title, views, actions, aside, children }: TabPageProps) {
  return (
    <section className="tab-page">
      <div className="tools">
        <h2>{title}</h2>
        {views}
        <span className="grow" />
        {actions}
      </div>
      <div className={aside ? 'columns has-aside' : 'columns'}>
        <div className="main">{children}</div>
        {aside && <aside>{aside}</aside>}
      </div>
    </section>
  )
}
