/*
 * Draws one thing on the board at its box: a picture, a note's text or an icon, with its caption,
 * its link domain and the handles around it. Presses on the body and on the handles go to onDown
 * with the item's id, and a handle adds which one it is. Activating the button by keyboard goes to
 * onSelect instead. The box comes in as a prop, so a drag can move the item before anything is
 * saved.
 */
import { Globe, ImageOff, Play } from 'lucide-react'
import { type CSSProperties, memo, type PointerEvent } from 'react'
import { isOwnPicture } from '@/data/cloud-storage'
import type { Box } from '@/data/preproduction/moodboard'
import type { MoodboardItem } from '@/data/records/moodboardItems'
import { useTranslation } from '@/i18n'
import { Avatar } from '@/shared/components'
import { classNames } from '@/shared/utils/classNames'
import type { Handle } from './useBoardGestures'

interface BoardItemProps {
  item: MoodboardItem
  box: Box
  isSelected: boolean
  /** Handles are for one thing at a time. */
  hasHandles: boolean
  /**
   * Without a handle the press was on the item itself.
   */
  onDown: (event: PointerEvent, id: string, handle?: Handle) => void
  onSelect: (id: string) => void
}

/**
 * The signs give the side: x -1 is left and y -1 is top, since y grows downwards. The class names
 * and the resizing both read them, so { x: 1, y: -1 } is the top right corner.
 */
const corners = [
  { kind: 'corner', x: -1, y: -1 },
  { kind: 'corner', x: 1, y: -1 },
  { kind: 'corner', x: -1, y: 1 },
  { kind: 'corner', x: 1, y: 1 },
] as const

/**
 * An empty caption counts as none: caption '' with linkTitle 'Dunes' gives 'Dunes'.
 */
export const titleOf = ({ caption, linkTitle, comment }: MoodboardItem): string =>
  caption || linkTitle || comment || ''

/**
 * The comparison below the component leaves out onDown and onSelect, so a new callback alone draws
 * nothing again: the item keeps those of its last render.
 */
export const BoardItem = memo(
  function BoardItem({ item, box, isSelected, hasHandles, onDown, onSelect }: BoardItemProps) {
    const { t } = useTranslation()
    const { id, type, visible, linkDomain, embedType } = item
    // An image of its own goes before the thumbnail of a link. What isOwnPicture refuses is not
    // loaded: a note then shows its text, anything else an icon.
    const picture = item.image || item.thumbnailUrl
    const title = titleOf(item)
    return (
      <div
        className={classNames(
          'board-item',
          `is-${type}`,
          isSelected && 'is-selected',
          visible === false && 'is-hidden',
        )}
        style={
          {
            transform: `translate(${box.x}px, ${box.y}px) rotate(${box.rotation}deg)`,
            width: box.width,
            '--h': `${box.height}px`,
          } as CSSProperties
        }
        onPointerDown={(event) => onDown(event, id)}
      >
        <button
          type="button"
          className="what"
          aria-label={title || t('moodboard.item', 'Picture without a caption')}
          aria-pressed={isSelected}
          // A pointer has chosen the item already; keys have not.
          onClick={(event) => event.detail === 0 && onSelect(id)}
        >
          {isOwnPicture(picture) ? (
            <Avatar src={picture} alt="" icon={ImageOff} />
          ) : type === 'note' ? (
            <span className="note">{item.comment}</span>
          ) : (
            <span className="bare">{type === 'link' ? <Globe /> : <ImageOff />}</span>
          )}
          {type === 'link' && embedType && embedType !== 'page' && (
            <i className="play" aria-hidden="true">
              <Play />
            </i>
          )}
        </button>
        {type !== 'note' && title && <span className="caption">{title}</span>}
        {type === 'link' && linkDomain && (
          <span className="domain">
            <Globe />
            {linkDomain}
          </span>
        )}
        {hasHandles && (
          <span className="handles">
            <i className="turn" onPointerDown={(event) => onDown(event, id, { kind: 'turn', x: 1, y: 1 })} />
            {corners.map((corner) => (
              <i
                key={`${corner.x}${corner.y}`}
                className={`corner ${corner.x < 0 ? 'left' : 'right'} ${corner.y < 0 ? 'top' : 'bottom'}`}
                onPointerDown={(event) => onDown(event, id, corner)}
              />
            ))}
          </span>
        )}
      </div>
    )
  },
  (before, after) =>
    before.item === after.item &&
    before.isSelected === after.isSelected &&
    before.hasHandles === after.hasHandles &&
    sameBox(before.box, after.box),
)

/**
 * Compares the numbers, not the object, because a box may be built anew on each render with the
 * same values. A new field of Box that changes the drawing has to be added here.
 */
const sameBox = (first: Box, second: Box) =>
  first.x === second.x &&
  first.y === second.y &&
  first.width === second.width &&
  first.height === second.height &&
  first.rotation === second.rotation
