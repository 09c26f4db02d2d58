/*
 * Builds the menu entries for one group of the gear list, together with the dialog that some of
 * them open. Choosing an entry does one of three things: it writes a request into the view store
 * of the list, calls an action or a service at once, or sets the local dialog state. That state
 * decides which element comes back as `dialogs`, so a caller has to render it, or renaming,
 * changing dates and duplicating show nothing. The dialogs touch the gear only on confirming and
 * close themselves afterwards.
 */
import {
  ArrowDown,
  ArrowUp,
  CalendarDays,
  Copy,
  FileUp,
  MessageSquare,
  Package,
  Pencil,
  Plus,
  ScanQrCode,
  Tag,
  Trash2,
} from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useProjectAccess } from '@/core/collab'
import { categoryDisplayName, categoryNameToStore } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { type MenuItem, PromptModal } from '@/shared/components'
import { periodOf } from '@/shared/components/projects/bookingPeriod'
import { openTableImport } from '@/shared/services/tableImport'
import { openComments } from '@/shared/services/talkState'
import type { Category } from '@/types'
import type { GearGroup } from '../gearGroups'
import { startAdding, useGearList } from '../gearListView'
import { PeriodDialog } from './PeriodDialog'

/**
 * Null means that no dialog is open. As one value holds the choice, two dialogs can't be open
 * together.
 */
type OpenDialog = 'rename' | 'period' | 'duplicate' | null

/** What can be done with a whole category or dated card, and the dialogs for it. */
export function useCategoryMenu(category: Category | undefined, group: GearGroup) {
  const { t } = useTranslation()
  const { holder, view, actions } = useGearList()
  const projectId = holder.id
  const { isShared } = useProjectAccess(projectId)
  const [dialog, setDialog] = useState<OpenDialog>(null)
  const close = () => setDialog(null)
  // A template has no dated cards here, even when its group is temporary, so the entries for dates
  // and table import stay away.
  const isDated = !holder.isTemplate && group.isTemporary
  // Cards of camera packages and of time tracking are written there.
  const isOwn = !group.isCard && !category?.items.some(({ _ttSyncKey }) => _ttSyncKey)

  // The name as it reads in the current language. The rename dialog starts from it and compares
  // with it, so both have to use this same value.
  const shownName = categoryDisplayName(t, category?.name ?? '')
  const openCategoryComments = () => openComments({ projectId, ids: group.categoryIds, name: shownName })

  // Entries that don't apply stay in the array as false or undefined, so whoever walks through it
  // has to skip those.
  const items: MenuItem[] = [
    // On a phone the field at the bottom adds to the category in view, and a short list shows several.
    category &&
      !group.isCard && {
        label: t('gearList.addItem', 'Add item'),
        edits: true,
        icon: Plus,
        // The group id goes along because a category can sit in a group with another id; without
        // it the wrong id would be unfolded.
        onSelect: () => startAdding(view, category.id, group.id),
      },
    category &&
      !group.isCard && {
        label: t('gearList.addOwn', 'Add own gear'),
        edits: true,
        icon: Package,
        onSelect: () => view.setState({ choosingFor: category.id }),
      },
    category &&
      !group.isCard && {
        label: t('scanner.scanToAdd', 'Scan QR to add'),
        edits: true,
        icon: ScanQrCode,
        onSelect: () => view.setState({ scanningFor: category.id }),
      },
    category &&
      isOwn &&
      isDated &&
      !category.isFromTimeTracking && {
        label: t('workspace.menu.importTable', 'Import table (CSV)'),
        edits: true,
        icon: FileUp,
        onSelect: () => openTableImport({ projectId, cardId: category.id }),
      },
    isOwn && {
      label: t('gearList.category.rename', 'Rename'),
      edits: true,
      icon: Pencil,
      shortcut: 'F2',
      onSelect: () => setDialog('rename'),
    },
    isOwn &&
      isDated && {
        label: t('temporaryItems.changePeriod', 'Change dates'),
        edits: true,
        icon: CalendarDays,
        onSelect: () => setDialog('period'),
      },
    isOwn &&
      isDated && {
        label: t('temporaryItems.duplicate', 'Duplicate for other dates'),
        edits: true,
        icon: Copy,
        onSelect: () => setDialog('duplicate'),
      },
    isShared && {
      label: t('comments.title', 'Comments'),
      icon: MessageSquare,
      onSelect: openCategoryComments,
    },
    !!category?.items.length &&
      !holder.isTemplate && {
        label: t('labels.print', 'Print labels'),
        icon: Tag,
        // Takes the ids of the whole group, so a package card made of two categories hands over
        // both.
        onSelect: () => view.setState({ labelling: group.categoryIds }),
      },
    {
      label: t('provider.moveUp', 'Move up'),
      edits: true,
      icon: ArrowUp,
      // The whole group is handed over with a step of -1 for up; the entry below uses 1 for down.
      onSelect: () => actions.stepCategories(group.categoryIds, -1),
    },
    {
      label: t('provider.moveDown', 'Move down'),
      edits: true,
      icon: ArrowDown,
      onSelect: () => actions.stepCategories(group.categoryIds, 1),
    },
    isOwn && {
      label: t('gearList.category.delete', 'Delete category'),
      icon: Trash2,
      danger: true,
      // `isOwn` rules out package cards, so the group holds a single category here.
      onSelect: () => actions.removeCategories(group.categoryIds),
    },
  ]

  let dialogs: ReactNode = null
  if (category && dialog === 'rename') {
    dialogs = (
      <PromptModal
        isOpen
        title={t('gearList.category.renameTitle', 'Rename {name}', { name: shownName })}
        label={t('temporaryItems.cardName', 'Name')}
        initialValue={shownName}
        confirmText={t('gearList.category.rename', 'Rename')}
        onCancel={close}
        onConfirm={(name) => {
          // Left as it is, it goes on being called so in every language.
          if (name !== shownName) {
            // The updater spreads the current category, so its rows and other fields survive the
            // new name. The last argument is the wording for the undo step.
            actions.changeCategory(
              category.id,
              (current) => ({ ...current, name: categoryNameToStore(t, name) }),
              t('gearList.undo.renameCategory', 'Rename category'),
            )
          }
          close()
        }}
      />
    )
  } else if (category && dialog) {
    // One dialog serves both remaining choices, 'period' and 'duplicate'; they differ in wording,
    // in `keepsLength` and in what confirming does.
    dialogs = (
      <PeriodDialog
        title={
          dialog === 'period'
            ? t('temporaryItems.changePeriod', 'Change dates')
            : t('temporaryItems.duplicate', 'Duplicate for other dates')
        }
        confirmText={
          dialog === 'period'
            ? t('temporaryItems.save', 'Save dates')
            : t('gearList.duplicateItem', 'Duplicate')
        }
        initial={periodOf(category)}
        keepsLength={dialog === 'duplicate'}
        project={holder.find()}
        onClose={close}
        onConfirm={(period) => {
          if (dialog === 'duplicate') actions.duplicateCard(category.id, period)
          else {
            // The fields of the chosen period replace those of the same name, and everything else
            // in the category stays.
            actions.changeCategory(
              category.id,
              (current) => ({ ...current, ...period }),
              t('temporaryItems.changePeriod', 'Change dates'),
            )
          }
          close()
        }}
      />
    )
  }
  return {
    items,
    dialogs,
    // Checks `isOwn` again, since a caller can get here without the menu entry that is hidden for
    // such groups.
    rename: () => isOwn && setDialog('rename'),
    openComments: openCategoryComments,
  }
}
