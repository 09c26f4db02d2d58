import { CheckCheck, ListChecks, Plus } from 'lucide-react'
import type { ReactNode } from 'react'
import { useStore } from 'zustand'
import { useTranslation } from '@/i18n'
import { TopLineActions } from '@/shared/contexts/topLine'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { useOwnButton, usePageAction } from '@/shared/hooks/ui/usePageAction'
import { isOffered, pageActions } from '@/shared/services/pageActions'
import { Button, IconButton } from '../Button'
import type { MenuEntry } from '../Menu'
import { MoreMenu } from '../MoreMenu'
import { PageHeader } from '../PageHeader'

/** What concerns a whole list. It stands in the menu "More actions", with more room as a button if it `isButton`. */
export interface ListAction extends MenuEntry {
  isButton?: boolean
  /** A button without a border, for what is only now and then there. */
  isQuiet?: boolean
  /** Shows the action on phones only, where wide screens have another way to it. */
  isPhoneOnly?: boolean
}

interface ListHeadProps {
  title: string
  subtitle: ReactNode
  year: ReactNode
  create: { label: string; onSelect: (name: string) => void } | undefined
  actions: readonly (ListAction | false)[]
  /** Menu for the order, which stands in the line above the page where the tools have no room for it. */
  order: ReactNode
  /** Lets people select several entries, in lists that can do something with them. */
  select: { isOn: boolean; onChange: (isOn: boolean) => void; onAll: () => void } | undefined
  isPart: boolean
  tour: string | undefined
  /** The page's blue button is the one of the empty list. */
  isEmpty: boolean
  /** Shows the button for new entries here: on phones the tools have no room for it. */
  showsCreate: boolean
}

/** The title with its actions; on phones they stand in the line above the page. */
export function ListHead({
  title,
  subtitle,
  year,
  create,
  actions,
  order,
  select,
  isPart,
  tour,
  isEmpty,
  showsCreate,
}: ListHeadProps) {
  const { t } = useTranslation()
  const isWide = useMediaQuery('(min-width: 1024px)')
  // The head of a project has one place for the blue button of each tab.
  const isInHead = isPart && isWide
  useOwnButton(create !== undefined && !isInHead)
  usePageAction(
    'next',
    isInHead && create ? { label: create.label, icon: Plus, run: () => create.onSelect('') } : null,
  )
  const isRepeated = useStore(pageActions, (state) => isOffered(state, create?.label))
  const isRoomy = useMediaQuery('(min-width: 1280px)')
  const isTouch = useMediaQuery('(pointer: coarse)')
  const all = actions.filter((action) => action !== false)
  const buttons = isRoomy ? all.filter(({ isButton }) => isButton) : []
  const items: MenuEntry[] = all
    .filter((action) => !buttons.includes(action) && !(isWide && action.isPhoneOnly))
    .map(({ isButton, isQuiet, isPhoneOnly, ...entry }) => entry)
  // With a mouse no menu is opened for this alone: each row under the pointer shows its checkbox.
  if (select && (!isWide || isTouch || items.length > 0)) {
    items.push({
      label: t('ui.list.select', 'Select several'),
      icon: ListChecks,
      checked: select.isOn,
      closes: true,
      onSelect: () => select.onChange(!select.isOn),
    })
    items.push({ label: t('ui.list.selectAll', 'Select all'), icon: CheckCheck, onSelect: select.onAll })
  }
  const more = items.length > 0 && (
    <MoreMenu
      variant={isWide ? 'default' : 'quiet'}
      label={t('ui.list.more', 'More actions')}
      items={items}
    />
  )
  return (
    <>
      <PageHeader
        title={title}
        subtitle={subtitle}
        isPart={isPart}
        tour={tour}
        year={year}
        actions={
          <>
            {more}
            {buttons.map(({ label, icon, isQuiet, disabledReason, onSelect }) => (
              <Button
                key={label}
                icon={icon}
                variant={isQuiet ? 'quiet' : 'default'}
                disabledReason={disabledReason}
                onClick={onSelect}
              >
                {label}
              </Button>
            ))}
          </>
        }
        ownButton={
          create &&
          !isInHead &&
          !isRepeated && (
            <Button
              variant={isEmpty ? 'default' : 'primary'}
              icon={Plus}
              data-tour="page-action"
              onClick={() => create.onSelect('')}
            >
              {create.label}
            </Button>
          )
        }
      />
      {!isWide && (
        <TopLineActions>
          {showsCreate && create && (
            <IconButton
              icon={Plus}
              label={create.label}
              data-tour="page-action"
              onClick={() => create.onSelect('')}
            />
          )}
          {order}
          {more}
        </TopLineActions>
      )}
    </>
  )
}
