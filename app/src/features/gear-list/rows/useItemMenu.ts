/*
 * Builds the menu entries for one or several rows: `status`, `cameras`, `places` and `row`, each a
 * function from item ids to entries. `RowMenu` picks one by the kind of menu. The functions read
 * the project and the view when they are called, and do not subscribe to them, so the caller has
 * to render again for fresh entries. Choosing an entry goes through the list's actions with all
 * the ids, or through the view to open a dialog.
 */
import {
  ArrowLeftRight,
  CalendarClock,
  ClipboardPen,
  Copy,
  Info,
  ListTree,
  MessageSquare,
  Pencil,
  Trash2,
  Video,
} from 'lucide-react'
import { createElement, use } from 'react'
import { useProjectAccess } from '@/core/collab'
import {
  camerasOf,
  categoryDisplayName,
  gearSections,
  listCameraPackageLetters,
  sectionName,
  sectionOf,
  toggleCamera,
} from '@/data/projects'
import { useTranslation } from '@/i18n'
import { type MenuItem, StatusMark, Tape } from '@/shared/components'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { chordText } from '@/shared/hooks/ui/useShortcutText'
import { openRequests } from '@/shared/services/talkState'
import { findItems } from '../findRows'
import { useGearList } from '../gearListView'
import { statusesOf, statusLevels, statusName } from '../gearWords'
import { openItemComments } from './commentCounts'

/** What the menus of one row, and of all selected ones, offer. */
export function useItemMenu() {
  const { t } = useTranslation()
  const { holder, view, actions } = useGearList()
  const projectId = holder.id
  const { isShared, role } = useProjectAccess(projectId)
  const isReadOnly = use(ReadOnly)
  const { deviceCatalog } = useDeviceContext()

  const status = (ids: readonly string[]): MenuItem[] =>
    statusesOf(holder).map((value) => ({
      label: statusName(t, value),
      // Made with `createElement` because a .ts file cannot hold JSX.
      icon: () => createElement(StatusMark, { level: statusLevels[value] }),
      onSelect: () => actions.changeItems(ids, (item) => ({ ...item, status: value })),
    }))

  const cameras = (ids: readonly string[]): MenuItem[] => {
    const project = holder.find()
    const offered = project ? listCameraPackageLetters(project) : []
    // A disabled line says why there is nothing to choose, in place of an empty menu.
    if (!offered.length) {
      const label = holder.isTemplate
        ? t('templates.noCameras', 'This template has no cameras')
        : t('gearList.noCameras', 'Choose a camera in Camera Package first')
      return [{ label, disabled: true }]
    }
    const items = findItems(project, ids)
    return offered.map(({ label, letter, index, name }) => {
      // Checked only if all the rows have the camera. With A on two of three rows, A is unchecked.
      const isOn = items.every((item) => camerasOf(item).some((camera) => camera.letter === letter))
      return {
        label: name,
        icon: () => createElement(Tape, { camera: index, letter, decorative: true }),
        checked: isOn,
        // Each row gets the same target, `!isOn`, and not the opposite of its own state. Choosing
        // A when two of three rows have it therefore asks for A on all three, and choosing it
        // again takes it from all.
        onSelect: () =>
          actions.changeItems(ids, (item) => toggleCamera(item, label, !isOn, project ?? {}, deviceCatalog)),
      }
    })
  }

  // Offers other categories of the list on screen first, then other departments, then the other
  // list. Temporary gear has no departments here, so that part stays empty for it.
  const places = (ids: readonly string[]): MenuItem[] => {
    const project = holder.find()
    if (!project) return []
    const { viewMode, section } = view.getState()
    const isTemporary = viewMode === 'temporary'
    const categories = isTemporary
      ? project.temporaryGear
      : project.categories.filter((category) => sectionOf(category) === section)
    // A category is left out only when it holds all the rows already. With one row in Audio and
    // one in Grip both stay on offer, since each would still move something.
    const holdsAll = (id: string) => {
      const items = categories.find((category) => category.id === id)?.items ?? []
      return ids.every((itemId) => items.some((item) => item.id === itemId))
    }
    return [
      ...categories
        .filter(({ id }) => !holdsAll(id))
        .map(({ id, name }) => ({
          label: categoryDisplayName(t, name),
          onSelect: () => actions.moveTo(ids, id),
        })),
      'line',
      ...(isTemporary
        ? []
        : gearSections.flatMap((value) =>
            value === 'special-setup' || value === section
              ? []
              : [
                  {
                    label: sectionName(t, value),
                    icon: ArrowLeftRight,
                    // The department on screen is no move, and 'special-setup' is not offered as a
                    // target.
                    onSelect: () => actions.moveItemsToDepartment(ids, value),
                  },
                ],
          )),
      isTemporary
        ? {
            label: t('gearList.moveToPermanent', 'Permanent gear'),
            icon: CalendarClock,
            onSelect: () => actions.moveToList(ids, 'categories'),
          }
        : !holder.isTemplate && {
            label: t('gearList.moveToTemporary', 'Temporary gear'),
            icon: CalendarClock,
            // For a template this entry is `false`: it has no temporary gear to move to.
            onSelect: () => actions.moveToList(ids, 'temporaryGear'),
          },
    ]
  }

  // Takes one id, as comments and requests belong to a single row. Asking for a change is there
  // for viewers only. The line at the end parts these entries from the rest of the row's menu.
  const talk = (itemId: string): MenuItem[] => [
    {
      label: t('comments.title', 'Comments'),
      icon: MessageSquare,
      onSelect: () => void openItemComments(holder, itemId),
    },
    role === 'viewer' && {
      label: t('changeRequests.ask', 'Ask for a change'),
      icon: ClipboardPen,
      onSelect: () => openRequests({ projectId, itemId }),
    },
    'line',
  ]

  // The talk entries need a shared project and at least one id, and they concern the first id even
  // if more are given. The cameras and places are built along with this menu, not when their
  // submenu opens.
  const row = (ids: readonly string[]): MenuItem[] => [
    ...(isShared && ids[0] ? talk(ids[0]) : []),
    {
      label: isReadOnly ? t('ui.list.details', 'Details') : t('gearList.editItem', 'Edit item'),
      icon: isReadOnly ? Info : Pencil,
      shortcut: '→',
      // Reading and editing open the same dialog; only label and icon differ.
      onSelect: () => view.setState({ dialogIds: ids }),
    },
    {
      label: t('gearList.duplicateItem', 'Duplicate'),
      edits: true,
      icon: Copy,
      shortcut: 'D',
      onSelect: () => actions.duplicate(ids),
    },
    { edits: true, label: t('gearList.cameras', 'Cameras'), icon: Video, items: cameras(ids) },
    { edits: true, label: t('gearList.moveTo', 'Move to'), icon: ListTree, items: places(ids) },
    {
      label: t('items.remove', 'Remove item'),
      icon: Trash2,
      danger: true,
      shortcut: chordText(t, 'Delete'),
      onSelect: () => actions.remove(ids),
    },
  ]
  // The names `status`, `cameras` and `row` are also menu kinds, by which `RowMenu` looks them up;
  // renaming one here breaks that.
  return { status, cameras, places, row }
}
