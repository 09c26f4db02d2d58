import { Fragment, type ReactNode, useId } from 'react'
import { useTablistKeyboardNav } from '@/shared/hooks/ui/useTablistKeyboardNav'
import { classNames } from '@/shared/utils/classNames'

export interface TabItem {
  id: string
  label: ReactNode
  /** Drawn before the label: an icon or a tape. */
  icon?: ReactNode
  count?: number
  /** A thin line parts tabs of different groups. */
  group?: string
  /** The line below the active tab takes the colour of this camera, such as "cam-a". */
  cameraClass?: string
}

interface TabBarProps {
  /** Names the row of tabs for screen readers. */
  label: string
  tabs: readonly TabItem[]
  activeId: string
  onSelect: (id: string) => void
  /** Start of the ids that tie tabs to their panel; `Tabs` gives it. */
  idBase?: string
  className?: string
}

/** Only the row of tabs; `Tabs` adds the panel. */
export function TabBar({ label, tabs, activeId, onSelect, idBase, className }: TabBarProps) {
  const tabIds = tabs.map((tab) => tab.id)
  const { tablistRef, onKeyDown, getTabIndex } = useTablistKeyboardNav({ tabIds, activeId, onSelect })
  return (
    <div
      ref={tablistRef}
      role="tablist"
      aria-label={label}
      className={classNames('ui-tabs', className)}
      onKeyDown={onKeyDown}
    >
      {tabs.map((tab, index) => (
        <Fragment key={tab.id}>
          {index > 0 && tab.group !== tabs[index - 1]?.group && <span className="gap" aria-hidden="true" />}
          <button
            type="button"
            role="tab"
            data-tab-id={tab.id}
            id={idBase && `${idBase}-${tab.id}`}
            aria-controls={idBase && tab.id === activeId ? `${idBase}-panel` : undefined}
            aria-selected={tab.id === activeId}
            tabIndex={getTabIndex(tab.id)}
            className={classNames('ui-tab', tab.cameraClass && `of-camera ${tab.cameraClass}`)}
            onClick={() => onSelect(tab.id)}
          >
            {tab.icon}
            {tab.label}
            {tab.count !== undefined && <small>{tab.count}</small>}
          </button>
        </Fragment>
      ))}
    </div>
  )
}

interface TabsProps extends Omit<TabBarProps, 'idBase'> {
  /** What the active tab shows. */
  children: ReactNode
  panelClassName?: string
}

export function Tabs({ children, panelClassName, ...bar }: TabsProps) {
  const id = useId()
  return (
    <>
      <TabBar {...bar} idBase={id} />
      <div
        role="tabpanel"
        id={`${id}-panel`}
        aria-labelledby={`${id}-${bar.activeId}`}
        className={panelClassName}
      >
        {children}
      </div>
    </>
  )
}
