import type { Translate } from '@/i18n'
import { useTablistKeyboardNav } from '@/shared/hooks/ui/useTablistKeyboardNav'

const setupTabs = ['project', 'pay', 'hours', 'travel'] as const
export type SetupTab = (typeof setupTabs)[number]

interface SetupTabsProps {
  activeTab: SetupTab
  onChange: (tab: SetupTab) => void
  t: Translate
  tabKeys?: readonly SetupTab[]
}

export function SetupTabs({ activeTab, onChange, t, tabKeys = setupTabs }: SetupTabsProps) {
  const names: Record<SetupTab, string> = {
    project: t('timeTracking.project.tabs.project', 'Project'),
    pay: t('timeTracking.project.tabs.pay', 'Pay'),
    hours: t('timeTracking.project.tabs.hours', 'Hours'),
    travel: t('timeTracking.project.tabs.travel', 'Travel'),
  }
  const { tablistRef, onKeyDown, getTabIndex } = useTablistKeyboardNav({
    tabIds: tabKeys,
    activeId: activeTab,
    onSelect: (id) => onChange(id as SetupTab),
  })
  return (
    <div
      ref={tablistRef}
      role="tablist"
      className="ui-tabs setup-tabs"
      aria-label={t('timeTracking.project.tabsAria', 'Project setup sections')}
      onKeyDown={onKeyDown}
    >
      {tabKeys.map((key) => (
        <button
          key={key}
          type="button"
          role="tab"
          id={`tt-tab-${key}`}
          data-testid={`tt-tab-${key}`}
          data-tab-id={key}
          className="ui-tab"
          aria-controls={`tt-panel-${key}`}
          aria-selected={key === activeTab}
          tabIndex={getTabIndex(key)}
          onClick={() => onChange(key)}
        >
          {names[key]}
        </button>
      ))}
    </div>
  )
}
