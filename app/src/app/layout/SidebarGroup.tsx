/*
 * Draws one group of pages in either form of the sidebar. The wide form unfolds its pages below a
 * line, the rail opens them in a menu beside the icon. Both take the same object from
 * `useFoldedGroups`, so the sidebar can spread it into either.
 */
import { ChevronDown, ChevronRight } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { OnFirstPress } from '@/shared/components/OnFirstPress'
import { usePreload } from '@/shared/hooks/ui/usePreload'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { SidebarLink } from './SidebarLink'
import type { useFoldedGroups } from './useFoldedGroups'

/**
 * Only the rail uses the menu, so its code loads apart from the sidebar.
 */
const RailMenu = lazyWithRetry(() => import('./RailMenu'), { componentName: 'RailMenu' })

type Group = ReturnType<typeof useFoldedGroups>[number]

/** A line that opens the pages below it. */
export function SidebarGroup({ id, title, icon: Icon, isOpen, shown, toggle }: Group) {
  // `shown` is drawn as it comes, without asking `isOpen`: which pages stand below a folded line
  // is up to the hook.
  const { t } = useTranslation()
  const Chevron = isOpen ? ChevronDown : ChevronRight
  return (
    <>
      <button type="button" className="nav-item nav-fold" aria-expanded={isOpen} onClick={toggle}>
        <Icon size={16} strokeWidth={1.75} />
        <span className="grow">{t(`navigation.groups.${id}`, title)}</span>
        <Chevron size={14} />
      </button>
      {shown.map((entry) => (
        <SidebarLink key={entry.to} entry={entry} isNested />
      ))}
    </>
  )
}

/** A group where there is room for an icon only: its pages open beside it. */
export function RailGroup({ id, title, icon: Icon, entries, isCurrent }: Group) {
  const { t } = useTranslation()
  // The icon has no word beside it, so the name serves as label, as tooltip and as heading of the
  // menu.
  const name = t(`navigation.groups.${id}`, title)
  // Asks for the menu's code as soon as the icon is there, ahead of the first press that needs it.
  usePreload(RailMenu)
  return (
    <OnFirstPress
      button={
        <button
          type="button"
          className="nav-item"
          aria-label={name}
          title={name}
          aria-current={isCurrent || undefined}
        >
          <Icon size={16} strokeWidth={1.75} />
        </button>
      }
    >
      {(trigger) => <RailMenu trigger={trigger} heading={name} entries={entries} />}
    </OnFirstPress>
  )
}
