/*
 * Offers the sub-tabs in one of two forms, both showing the same `view` and reporting a choice
 * through `setView`. On a narrow screen the title of the open tab becomes a button for a menu that
 * ticks the open view. Otherwise a tablist shows the tabs side by side, with its arrow keys and
 * tab stops left to the shared keyboard hook. The tablist also tells `onIntent` on hover, focus or
 * touch, before a click opens the tab; the menu does not.
 */
import { ChevronDown } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { Button, Menu } from '@/shared/components'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { useTablistKeyboardNav } from '@/shared/hooks/ui/useTablistKeyboardNav'
import type { SubTab } from '../subTabs'
import './SubTabBar.css'

interface SubTabBarProps {
  tabs: readonly SubTab[]
  view: SubTab['id']
  setView: (id: SubTab['id']) => void
  /** Called when somebody is about to open the tab. */
  onIntent: (id: SubTab['id']) => void
}

/** Plain words on the page. On phones the title opens them. */
export function SubTabBar({ tabs, view, setView, onIntent }: SubTabBarProps) {
  const { t } = useTranslation()
  const isPhone = useMediaQuery('(max-width: 767px)')
  // Runs on phones too, although only the tablist uses it: the width can change while the bar is
  // mounted, and hooks must keep their order.
  const { tablistRef, onKeyDown, getTabIndex } = useTablistKeyboardNav({
    tabIds: tabs.map(({ id }) => id),
    activeId: view,
    onSelect: (id) => setView(id as SubTab['id']),
  })
  // An id that no tab has leaves this undefined, and a phone then gets the tablist, since the menu
  // button would have no title.
  const open = tabs.find(({ id }) => id === view)
  if (isPhone && open) {
    return (
      <Menu
        align="start"
        trigger={
          <Button variant="quiet" className="subtab-title">
            {t(open.titleKey, open.title)}
            <ChevronDown />
          </Button>
        }
        items={tabs.map(({ id, titleKey, title }) => ({
          label: t(titleKey, title),
          checked: id === view,
          closes: true,
          onSelect: () => setView(id),
        }))}
      />
    )
  }
  return (
    <div
      ref={tablistRef}
      role="tablist"
      aria-label={t('preproduction.views', 'Shotlist View Toggle')}
      className="ui-subtabs"
      onKeyDown={onKeyDown}
    >
      {tabs.map(({ id, titleKey, title }) => (
        <button
          key={id}
          type="button"
          role="tab"
          data-tab-id={id}
          data-testid={`subtab-${id}`}
          aria-selected={id === view}
          tabIndex={getTabIndex(id)}
          onClick={() => setView(id)}
          onPointerEnter={() => onIntent(id)}
          onFocus={() => onIntent(id)}
          onTouchStart={() => onIntent(id)}
        >
          {t(titleKey, title)}
        </button>
      ))}
    </div>
  )
}
