import { Ellipsis } from 'lucide-react'
import { useContext, useEffect } from 'react'
import { useStore } from 'zustand'
import { useTranslation } from '@/i18n'
import { InTopLine, noteTopLineMenu, useTopLineValue } from '@/shared/contexts/topLine'
import { pageActions, paperOf } from '@/shared/services/pageActions'
import { type ButtonVariant, IconButton } from './Button'
import { Menu, type MenuItem } from './Menu'

interface MoreMenuProps {
  items: readonly MenuItem[]
  label?: string
  variant?: ButtonVariant
  busy?: boolean
}

/**
 * "…" of a page. In the line above it, on phones and tablets, it also has the page's paper and what the frame offers:
 * with an icon for each of them no room would be left for the title.
 */
export function MoreMenu({ items, label, variant = 'quiet', busy }: MoreMenuProps) {
  const isInTopLine = useContext(InTopLine)
  return isInTopLine ? (
    <TopLineMenu {...{ items, label, variant, busy }} />
  ) : (
    <PlainMenu {...{ items, label, variant, busy }} />
  )
}

function PlainMenu({ items, label, 'data-tour': tour, ...look }: MoreMenuProps & { 'data-tour'?: string }) {
  const { t } = useTranslation()
  return (
    <Menu
      trigger={
        <IconButton {...look} icon={Ellipsis} label={label ?? t('ui.more', 'More')} data-tour={tour} />
      }
      items={items}
    />
  )
}

function TopLineMenu({ items, ...rest }: MoreMenuProps) {
  const offered = useStore(pageActions, paperOf)
  const paper = offered?.isInMenu ? undefined : offered
  const { entry } = useTopLineValue()
  useEffect(() => {
    noteTopLineMenu(true)
    return () => noteTopLineMenu(false)
  }, [])
  return (
    <PlainMenu
      {...rest}
      busy={rest.busy || paper?.isBusy}
      data-tour={paper && 'page-paper'}
      items={[
        ...items,
        items.some(Boolean) && (paper || entry) && 'line',
        paper && {
          label: paper.label,
          icon: paper.icon,
          disabledReason: paper.disabledReason,
          onSelect: () => paper.run(),
        },
        entry,
      ]}
    />
  )
}
