/*
 * Shows the pages of a group in a menu to the right of its icon. It starts open, because it is
 * mounted only when the icon is first pressed, and that press should already show the pages.
 */
import type { ReactElement } from 'react'
import { useNavigate } from 'react-router'
import { useTranslation } from '@/i18n'
import { Menu } from '@/shared/components'
import type { NavigationGroup } from './navigation'

interface RailMenuProps {
  trigger: ReactElement
  heading: string
  entries: NavigationGroup['entries']
}

/** The pages of a group, beside its icon. */
export default function RailMenu({ trigger, heading, entries }: RailMenuProps) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  return (
    <Menu
      defaultOpen
      side="right"
      align="start"
      heading={heading}
      trigger={trigger}
      items={entries.map(({ to, page, title, icon }) => ({
        label: t(`navigation.pages.${page}`, title),
        icon,
        // Menu items are actions rather than links, so they navigate by hand.
        onSelect: () => void navigate(to),
      }))}
    />
  )
}
