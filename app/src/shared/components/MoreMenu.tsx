import { Ellipsis } from 'lucide-react'
import { useContext, useEffect } from 'react'
import { useStore } from 'zustand'
import { useTranslation } from '@/i18n'
import { InTopLine, noteTopLineMenu, useTopLineValue } from '@/shared/contexts/topLine'
import { useHasDock } from '@/shared/hooks/ui/useHasDock'
import { besideOf, nextStepOf, pageActions, paperOf } from '@/shared/services/pageActions'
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

/** The page's paper, unless a menu of the page itself offers it. */
function usePaper() {
  const paper = useStore(pageActions, paperOf)
  return paper?.isInMenu ? undefined : paper
}

/** What the frame offers on each page. */
function useFrameItems(): MenuItem[] {
  const paper = usePaper()
  const { entry } = useTopLineValue()
  const next = useStore(pageActions, nextStepOf)
  const beside = useStore(pageActions, besideOf)
  const steps = useHasDock() ? [] : [next, beside]
  return [
    ...[...steps, paper].map(
      (action) =>
        action && {
          label: action.label,
          icon: action.icon,
          disabledReason: action.disabledReason,
          onSelect: () => action.run(),
        },
    ),
    entry,
  ]
}

function TopLineMenu({ items, ...rest }: MoreMenuProps) {
  const paper = usePaper()
  const frameItems = useFrameItems()
  useEffect(() => {
    noteTopLineMenu(true)
    return () => noteTopLineMenu(false)
  }, [])
  return (
    <PlainMenu
      {...rest}
      busy={rest.busy || paper?.isBusy}
      data-tour={paper && 'page-paper'}
      items={[...items, items.some(Boolean) && frameItems.some(Boolean) && 'line', ...frameItems]}
    />
  )
}

/** "…" of the frame, on pages that have none of their own there. */
export function FrameMenu() {
  const paper = usePaper()
  return <PlainMenu items={useFrameItems()} busy={paper?.isBusy} data-tour={paper && 'page-paper'} />
}
