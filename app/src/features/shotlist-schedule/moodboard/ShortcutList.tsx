/*
 * Lists the board's shortcuts in a popover behind a keyboard button. It is text only and binds no
 * keys, so a shortcut that changes in the board's handlers has to be changed here as well. Groups
 * hold pairs of key and action, which are drawn as definition lists.
 */
import { Keyboard } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { IconButton, Popover } from '@/shared/components'
import { isApplePlatform } from '@/shared/utils/isApplePlatform'

/** What keys and mouse do on a board. */
export function ShortcutList() {
  const { t } = useTranslation()
  // Goes in front of the undo and redo keys: "⌘+Z" on Apple devices, "Ctrl+Z" or its translation
  // elsewhere.
  const mod = isApplePlatform() ? '⌘' : t('moodboard.keys.ctrl', 'Ctrl')
  // Titles serve as React keys for the groups, and the key texts for the rows inside them. Two
  // rows of one group therefore need different key texts, in each translation too.
  const groups = [
    {
      title: t('moodboard.keys.editing', 'Editing'),
      keys: [
        [`${mod}+Z`, t('moodboard.keys.undo', 'Undo')],
        [`${mod}+Shift+Z`, t('moodboard.keys.redo', 'Redo')],
        [t('moodboard.keys.del', 'Del'), t('moodboard.keys.delete', 'Delete selected')],
        [t('moodboard.keys.shiftClick', 'Shift+Click'), t('moodboard.keys.add', 'Add to selection')],
      ],
    },
    {
      title: t('moodboard.keys.view', 'View'),
      keys: [
        ['+', t('moodboard.zoomIn', 'Zoom in')],
        ['-', t('moodboard.zoomOut', 'Zoom out')],
        ['0', t('moodboard.keys.reset', 'Reset zoom')],
        [t('moodboard.keys.space', 'Space+Drag'), t('moodboard.keys.pan', 'Pan canvas')],
      ],
    },
    {
      title: t('moodboard.keys.transform', 'Transform'),
      keys: [
        [t('moodboard.keys.handle', 'Drag rotate handle'), t('moodboard.keys.rotate', 'Rotate item')],
        [t('moodboard.keys.shiftDrag', 'Shift+Drag'), t('moodboard.keys.snap', 'Snap rotation to 15°')],
        [t('moodboard.keys.esc', 'Esc'), t('moodboard.keys.deselect', 'Deselect / close')],
      ],
    },
  ]
  return (
    <Popover
      label={t('moodboard.keys.title', 'Keyboard shortcuts')}
      align="end"
      trigger={<IconButton icon={Keyboard} label={t('moodboard.keys.title', 'Keyboard shortcuts')} />}
    >
      <div className="board-keys">
        {groups.map(({ title, keys }) => (
          <dl key={title}>
            <b>{title}</b>
            {keys.map(([key, action]) => (
              <div key={key}>
                <dt>{key}</dt>
                <dd>{action}</dd>
              </div>
            ))}
          </dl>
        ))}
      </div>
    </Popover>
  )
}
