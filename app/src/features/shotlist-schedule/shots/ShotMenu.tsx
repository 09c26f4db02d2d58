/*
 * Builds the entries of the menu that opens at one shot and hands each choice on to `actions`,
 * `updateShots` or a callback of the parent. Two things steer it: the shot at the menu decides
 * which entries appear and what is ticked, while `chosen` is what editing, duplicating, linking,
 * status and deletion act on. Entries that make a shot pass its id to `focusLater`, which moves
 * the focus there.
 */
import { Copy, CornerDownRight, ImagePlus, Link, Pencil, Plus, Trash2, Unlink } from 'lucide-react'
import { findShot, updateShots } from '@/core/preproduction'
import { shotStatuses } from '@/data/records/shots'
import { useTranslation } from '@/i18n'
import { AnchoredMenu, StatusMark } from '@/shared/components'
import { useShotList } from './shotList'
import { statusLabel, statusLevels } from './shotWords'
import type { ShotActions } from './useShotActions'

interface ShotMenuProps {
  /**
   * Null while nothing is open. Only the id is held, so the shot itself is looked up again on each
   * render.
   */
  menu: { id: string; anchor: HTMLElement } | null
  chosen: readonly string[]
  actions: ShotActions
  onEdit: (ids: readonly string[]) => void
  onFrame: (id: string) => void
  onClose: () => void
  focusRow: (id: string) => void
}

/** What can be done with a shot, or with all selected ones. */
export function ShotMenu({ menu, chosen, actions, onEdit, onFrame, onClose, focusRow }: ShotMenuProps) {
  const { t } = useTranslation()
  const { projectId } = useShotList()
  // Without a menu, or when the id finds no shot, this is falsy and the list of entries is empty.
  const shot = menu && findShot(projectId, menu.id)
  // A shot just made has no row until React has rendered, so the focus waits for the next frame.
  // Without an id nothing is scheduled.
  const focusLater = (id: string | undefined) => id && requestAnimationFrame(() => focusRow(id))
  return (
    <AnchoredMenu
      anchor={menu?.anchor ?? null}
      onClose={onClose}
      items={
        shot
          ? [
              { label: t('preproduction.shots.edit', 'Edit'), icon: Pencil, onSelect: () => onEdit(chosen) },
              chosen.length === 1 && {
                label: t('preproduction.frames.addShort', 'Add storyboard frame'),
                icon: ImagePlus,
                onSelect: () => onFrame(shot.id),
              },
              {
                label: t('preproduction.shots.insertBelow', 'Insert shot below'),
                icon: Plus,
                onSelect: () => {
                  // The new shot takes over only where it belongs; size, gear and the rest are not
                  // passed on.
                  const { project_id, scene_id, scene_number } = shot
                  focusLater(actions.insert([{ project_id, scene_id, scene_number }], shot.id)[0])
                },
              },
              !shot.is_subshot && {
                label: t('preproduction.shots.addSub', 'Add sub-shot'),
                icon: CornerDownRight,
                onSelect: () => focusLater(actions.addSubshot(shot.id)),
              },
              {
                label: t('preproduction.shots.duplicate', 'Duplicate'),
                icon: Copy,
                onSelect: () => focusLater(actions.duplicate(chosen)[0]),
              },
              chosen.length > 1 && {
                label: t('preproduction.shots.together', 'Shoot together'),
                icon: Link,
                onSelect: () => actions.shootTogether(chosen),
              },
              !!shot.linked_to_shot_id && {
                label: t('preproduction.shots.apart', 'Shoot on its own'),
                icon: Unlink,
                // Clears the link on all of `chosen`, although the shot at the menu alone decides
                // whether this entry appears.
                onSelect: () =>
                  updateShots(
                    chosen,
                    { linked_to_shot_id: null },
                    { description: t('preproduction.shots.apart', 'Shoot on its own') },
                  ),
              },
              'line',
              ...shotStatuses.map((status) => ({
                label: statusLabel(t, status),
                mark: <StatusMark level={statusLevels[status]} />,
                checked: (shot.shot_status ?? 'planned') === status,
                closes: true,
                // With three shots chosen, all three get this status, while the tick shows only
                // that of the shot at the menu; one without a status counts as planned.
                onSelect: () =>
                  updateShots(
                    chosen,
                    { shot_status: status },
                    { description: t('preproduction.shots.status', 'Status') },
                  ),
              })),
              {
                label: t('preproduction.shots.delete', 'Delete'),
                icon: Trash2,
                danger: true,
                asksFirst: true,
                onSelect: () => actions.remove(chosen),
              },
            ]
          : []
      }
    />
  )
}
