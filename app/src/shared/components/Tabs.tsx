import { ChevronDown } from 'lucide-react'
import {
  Fragment,
  type ReactNode,
  useEffect,
  useEffectEvent,
  useId,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { useTranslation } from '@/i18n'
import { useTablistKeyboardNav } from '@/shared/hooks/ui/useTablistKeyboardNav'
import { classNames } from '@/shared/utils/classNames'
import { fittingTabs } from './fittingTabs'
import { Menu } from './Menu'
import './Tabs.css'

export interface TabItem {
  id: string
  label: string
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
  /** Stands behind the last tab, such as a button that adds one. */
  end?: ReactNode
}

/** The row of tabs alone; `Tabs` adds the panel. What does not fit goes into a menu at the end. */
export function TabBar({ label, tabs, activeId, onSelect, idBase, className, end }: TabBarProps) {
  const { t } = useTranslation()
  const bar = useRef<HTMLDivElement>(null)
  const [shownIds, setShownIds] = useState<readonly string[] | null>(null)
  const isShown = (tab: TabItem) => !shownIds || shownIds.includes(tab.id)
  const shown = tabs.filter(isShown)
  const hidden = tabs.filter((tab) => !isShown(tab))
  const { tablistRef, onKeyDown, getTabIndex } = useTablistKeyboardNav({
    tabIds: shown.map((tab) => tab.id),
    activeId,
    onSelect,
  })

  const measure = useEffectEvent(() => {
    const element = bar.current
    if (!element) return
    const { paddingLeft, paddingRight } = getComputedStyle(element)
    const endWidth = element.querySelector<HTMLElement>('.tabs-end')?.offsetWidth ?? 0
    const available =
      element.clientWidth -
      (Number.parseFloat(paddingLeft) || 0) -
      (Number.parseFloat(paddingRight) || 0) -
      endWidth
    const widths = new Map<string | undefined, number>()
    for (const tab of element.querySelectorAll<HTMLElement>('[role="tab"]'))
      widths.set(tab.dataset.tabId, tab.getBoundingClientRect().width)
    const measured = tabs.map(({ id, group }) => ({ id, group, width: widths.get(id) ?? 0 }))
    const fitting = fittingTabs(measured, activeId, available, moreWidth)
    const next = fitting.length === tabs.length ? null : fitting
    setShownIds((before) => (before?.join() === next?.join() ? before : next))
  })
  useLayoutEffect(() => measure())
  useEffect(() => {
    if (!bar.current) return
    const observer = new ResizeObserver(() => measure())
    observer.observe(bar.current)
    return () => observer.disconnect()
  }, [])

  return (
    <div ref={bar} className={classNames('ui-tabs', className)}>
      <div ref={tablistRef} role="tablist" aria-label={label} className="contents" onKeyDown={onKeyDown}>
        {tabs.map((tab) => {
          const before = shown[shown.indexOf(tab) - 1]
          return (
            <Fragment key={tab.id}>
              {before && tab.group !== before.group && <span className="gap" aria-hidden="true" />}
              <button
                type="button"
                role="tab"
                data-tab-id={tab.id}
                id={idBase && `${idBase}-${tab.id}`}
                aria-controls={idBase && tab.id === activeId ? `${idBase}-panel` : undefined}
                aria-selected={tab.id === activeId}
                tabIndex={isShown(tab) ? getTabIndex(tab.id) : -1}
                className={classNames(
                  'ui-tab',
                  tab.cameraClass && `of-camera ${tab.cameraClass}`,
                  !isShown(tab) && 'is-away',
                )}
                onClick={() => onSelect(tab.id)}
              >
                {tab.icon}
                {tab.label}
                {tab.count !== undefined && <small>{tab.count}</small>}
              </button>
            </Fragment>
          )
        })}
      </div>
      {hidden.length > 0 && (
        <Menu
          trigger={
            <button type="button" className="ui-tab">
              {t('ui.tabs.more', 'More')}
              <ChevronDown />
            </button>
          }
          items={hidden.map((tab) => ({
            label: tab.label,
            mark: tab.icon,
            detail: tab.count,
            onSelect: () => onSelect(tab.id),
          }))}
        />
      )}
      {end && <div className="tabs-end">{end}</div>}
    </div>
  )
}

// The width of "More" and its arrow, in both languages.
const moreWidth = 84

interface TabsProps extends Omit<TabBarProps, 'idBase'> {
  /** What the active tab shows. */
  children: ReactNode
  panelClassName?: string
}

/** A row of tabs with what the active one shows; those without room stand under "More". */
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
