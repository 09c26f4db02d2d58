/*
 * Draws the moodboard as a plane that is panned and zoomed inside a fixed canvas, and turns
 * pointer, keys, paste and drop into changes of its items. View, tool and selection live here; the
 * items and their changes come from the parent. Pointer events go to useBoardGestures, which
 * reports boxes in motion, and these cover the stored ones until the move is handed to actions.
 * The overlay with the tools stops pointerdown, so pressing a button doesn't start a gesture on
 * the board below.
 */
import { Hand, ImagePlus, Link, Maximize, Minus, MousePointer2, Plus, Trash2 } from 'lucide-react'
import {
  type CSSProperties,
  type KeyboardEvent,
  use,
  useCallback,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { type BoardView, boundsOf, boxOf, fitView, toBoard, zoomAt } from '@/data/preproduction/moodboard'
import type { MoodboardItem } from '@/data/records/moodboardItems'
import { useTranslation } from '@/i18n'
import { EmptyState, IconButton } from '@/shared/components'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { isEditableTarget } from '@/shared/utils/isEditableTarget'
import { formatPercent } from '@/shared/utils/quantity'
import { BoardItem } from './BoardItem'
import { ItemPanel } from './ItemPanel'
import { ShortcutList } from './ShortcutList'
import { UploadTasks } from './UploadTasks'
import { type BoardTool, useBoardGestures } from './useBoardGestures'
import type { BoardItems } from './useBoardItems'
import './Board.css'

interface BoardProps {
  items: readonly MoodboardItem[]
  actions: BoardItems
  onPickImages: () => void
  onAddLink: () => void
}

/**
 * Direction of each arrow key as x and y, with y growing downwards. Other keys give undefined,
 * which handleKey uses to tell them apart.
 */
const arrows: Record<string, [number, number]> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
}
/** What lies below the tools can't be reached. */
const toolsWidth = 64
/**
 * Must match the height that the toolbar really has, since placeToolbar reckons with it before the
 * toolbar is drawn.
 */
const toolbarHeight = 44
const toolbarGap = 14

export function Board({ items, actions, onPickImages, onAddLink }: BoardProps) {
  const { t } = useTranslation()
  const isReadOnly = use(ReadOnly)
  const board = useRef<HTMLDivElement>(null)
  // A board point p appears at p * scale + pan, measured from the canvas corner. The plane's
  // transform and placeToolbar both rely on this.
  const [view, setView] = useState<BoardView>({ scale: 1, panX: 0, panY: 0 })
  const [tool, setTool] = useState<BoardTool>('select')
  const [selected, setSelected] = useState<ReadonlySet<string>>(new Set())
  const gestures = useBoardGestures({
    board,
    items,
    view,
    setView,
    tool,
    canMove: !isReadOnly,
    selected,
    setSelected,
    onChange: actions.move,
  })
  // Always holds the gestures of the latest render. The stable onDown below reads from it; calling
  // gestures directly there would keep the view and selection of the first render.
  const latest = useRef(gestures)
  latest.current = gestures
  // Keeps one identity over all renders, so BoardItem doesn't get a new function each time the
  // view or a box changes.
  const onDown = useCallback(
    (...given: Parameters<typeof gestures.handleDown>) => latest.current.handleDown(...given),
    [],
  )
  // Replaces the selection with this one item instead of adding to it.
  const onSelect = useCallback((id: string) => setSelected(new Set([id])), [])

  // Measured on each call, so a resized window needs no listener. Before the canvas is mounted it
  // gives zero for both sides.
  const room = () => ({
    width: board.current?.clientWidth ?? 0,
    height: board.current?.clientHeight ?? 0,
  })
  // Fits the items into the width beside the tools, then shifts them by the same amount. On a
  // canvas 1064 wide they are fitted into 1000 and moved 64 to the right, which leaves the strip
  // below the tools free.
  const fit = () => {
    const { width, height } = room()
    const fitted = fitView(items.map(boxOf), { width: width - toolsWidth, height })
    setView({ ...fitted, panX: fitted.panX + toolsWidth })
  }
  // Zooms around the middle of the canvas, starting from the newest view, so quick presses add up.
  // The steps 1.25 and 0.8 undo each other, as 1.25 * 0.8 is 1.
  const zoom = (factor: number) =>
    setView((now) => zoomAt(now, factor, { x: room().width / 2, y: room().height / 2 }))
  // biome-ignore lint/correctness/useExhaustiveDependencies: only when the board opens
  useLayoutEffect(fit, [])

  // Pictures and addresses on the clipboard belong here while nothing else wants them.
  useEffect(() => {
    // A read-only board registers no listener at all, so a paste can't add anything.
    if (isReadOnly) return
    const handlePaste = (event: ClipboardEvent) => {
      // The listener sits on the document, so the board needs no focus. In return it has to leave
      // alone a paste into a text field or while a dialog is open.
      if (isEditableTarget(event) || document.querySelector('[role="dialog"]')) return
      const files = [...(event.clipboardData?.files ?? [])].filter(({ type }) => type.startsWith('image/'))
      const text = event.clipboardData?.getData('text') ?? ''
      // Images win over text when the clipboard has both. Text counts just when all of it is one
      // web address, so a pasted sentence that contains an address is ignored.
      if (files.length) actions.addImages(files)
      else if (/^https?:\/\/\S+$/.test(text.trim())) void actions.addLink(text)
    }
    document.addEventListener('paste', handlePaste)
    return () => document.removeEventListener('paste', handlePaste)
  }, [actions, isReadOnly])

  const handleKey = (event: KeyboardEvent) => {
    // Typing in a field must not delete or move items, and combinations such as Ctrl and 0 stay
    // with the browser. Shift is let through because it lengthens the arrow steps.
    if (isEditableTarget(event) || event.ctrlKey || event.metaKey || event.altKey) return
    // Taken from the items, so ids in the selection that no longer have an item don't count as
    // something to delete or move.
    const chosen = items.filter(({ id }) => selected.has(id))
    const step = arrows[event.key]
    if (event.key === 'Escape') {
      // Ends a gesture under way as well as the selection.
      gestures.cancel()
      setSelected(new Set())
    } else if ((event.key === 'Delete' || event.key === 'Backspace') && chosen.length && !isReadOnly) {
      actions.remove(selected)
      setSelected(new Set())
    } else if (event.key === '+') zoom(1.25)
    else if (event.key === '-') zoom(0.8)
    else if (event.key === '0') fit()
    else if (step && chosen.length && !isReadOnly) {
      // Counted in board units, not in pixels of the screen: at a scale of 0.5 a step of 10 looks
      // like 5 pixels. Shift and the left arrow take an item from x 200 to 200 - 50 = 150.
      const by = event.shiftKey ? 50 : 10
      // Hands over all chosen items in one map, so a group moves with a single call and keeps its
      // distances.
      actions.move(
        new Map(
          chosen.map((item) => {
            const box = boxOf(item)
            return [item.id, { ...box, x: box.x + step[0] * by, y: box.y + step[1] * by }]
          }),
        ),
      )
    } else return
    // Reached just by keys that did something; the others return above and keep their usual
    // effect, such as scrolling with the arrows while nothing is chosen.
    event.preventDefault()
  }

  // The panel and the handles need exactly one chosen item. If that item is gone, this is
  // undefined and the panel closes.
  const single = selected.size === 1 ? items.find(({ id }) => selected.has(id)) : undefined
  // While an item is dragged or resized its box comes from the gesture; the stored box takes over
  // again once the gesture has no entry for it.
  const shown = items.map((item) => ({ item, box: gestures.moving.get(item.id) ?? boxOf(item) }))
  const bounds = boundsOf(shown.filter(({ item }) => selected.has(item.id)).map(({ box }) => box))
  // Hidden during a move, as it would otherwise chase the items under the pointer. It is also
  // absent when boundsOf has nothing to enclose.
  const toolbar = bounds && !gestures.moving.size && placeToolbar(bounds, view, room())
  return (
    <div className="moodboard">
      {/* biome-ignore lint/a11y/noStaticElementInteractions: its things are buttons; keys work on what they have chosen */}
      <div
        ref={board}
        className={`board-canvas is-${tool}`}
        onPointerDown={(event) => gestures.handleDown(event)}
        onPointerMove={gestures.handleMove}
        onPointerUp={gestures.handleUp}
        onPointerCancel={gestures.handleUp}
        onKeyDown={handleKey}
        onDragOver={(event) => event.preventDefault()}
        onDrop={(event) => {
          // Keeps the browser from leaving the page to open the dropped file or address. The same
          // call in onDragOver is what allows a drop here at all.
          event.preventDefault()
          const edge = event.currentTarget.getBoundingClientRect()
          // Pointer positions count from the window, so the canvas corner is taken off before
          // toBoard undoes pan and zoom. The new items then land where they were dropped.
          const at = toBoard({ x: event.clientX - edge.left, y: event.clientY - edge.top }, view)
          // HEIC and HEIF files are recognised by their ending too, because browsers often give
          // them no type.
          const files = [...event.dataTransfer.files].filter(
            ({ type, name }) => /^image\//.test(type) || /\.hei[cf]$/i.test(name),
          )
          // The list of addresses comes first, since plain text from a dragged link may be
          // something else. It is used just when no image file was dropped.
          const address = event.dataTransfer.getData('text/uri-list') || event.dataTransfer.getData('text')
          if (files.length) actions.addImages(files, at)
          else if (address) void actions.addLink(address, at)
        }}
        style={
          {
            '--x': `${view.panX}px`,
            '--y': `${view.panY}px`,
            '--grid': `${28 * view.scale}px`,
          } as CSSProperties
        }
      >
        <div
          className="plane"
          style={{ transform: `translate(${view.panX}px, ${view.panY}px) scale(${view.scale})` }}
        >
          {shown.map(({ item, box }) => (
            <BoardItem
              key={item.id}
              item={item}
              box={box}
              isSelected={selected.has(item.id)}
              hasHandles={single === item && !isReadOnly}
              onDown={onDown}
              onSelect={onSelect}
            />
          ))}
        </div>
        {gestures.frame && (
          <i
            className="frame"
            style={{
              left: Math.min(gestures.frame.from.x, gestures.frame.to.x),
              top: Math.min(gestures.frame.from.y, gestures.frame.to.y),
              width: Math.abs(gestures.frame.from.x - gestures.frame.to.x),
              height: Math.abs(gestures.frame.from.y - gestures.frame.to.y),
            }}
          />
        )}
        {!items.length && !actions.tasks.length && (
          <EmptyState
            illustration="generic"
            title={t('moodboard.empty.title', 'An empty board')}
            description={t(
              'moodboard.empty.text',
              'Drop images anywhere on the board, or paste a web address.',
            )}
            action={{
              label: t('moodboard.addImages', 'Add images'),
              icon: ImagePlus,
              edits: true,
              onClick: onPickImages,
            }}
          />
        )}
        <div className="overlay" onPointerDown={(event) => event.stopPropagation()}>
          <div className="board-tools" role="toolbar" aria-label={t('moodboard.tools', 'Tools')}>
            <IconButton
              icon={MousePointer2}
              label={t('moodboard.select', 'Select')}
              aria-pressed={tool === 'select'}
              onClick={() => setTool('select')}
            />
            <IconButton
              icon={Hand}
              label={t('moodboard.hand', 'Move the view')}
              aria-pressed={tool === 'hand'}
              onClick={() => setTool('hand')}
            />
            <IconButton
              data-edits
              icon={ImagePlus}
              label={t('moodboard.addImages', 'Add images')}
              onClick={onPickImages}
            />
            <IconButton
              data-edits
              icon={Link}
              label={t('moodboard.addLink', 'Add link')}
              onClick={onAddLink}
            />
          </div>
          <UploadTasks actions={actions} />
          {toolbar && (
            <div
              className="board-actions"
              role="toolbar"
              aria-label={t('moodboard.actions', 'Item actions')}
              style={toolbar}
            >
              <IconButton
                data-edits
                icon={Trash2}
                label={t('moodboard.delete', 'Delete item')}
                onClick={() => {
                  // The selection is cleared along with the items; otherwise it would go on
                  // holding ids that no longer exist.
                  actions.remove(selected)
                  setSelected(new Set())
                }}
              />
            </div>
          )}
          <div className="board-zoom">
            <IconButton icon={Minus} label={t('moodboard.zoomOut', 'Zoom out')} onClick={() => zoom(0.8)} />
            <span>{formatPercent(Math.round(view.scale * 100))}</span>
            <IconButton icon={Plus} label={t('moodboard.zoomIn', 'Zoom in')} onClick={() => zoom(1.25)} />
            <IconButton icon={Maximize} label={t('moodboard.fit', 'Show everything')} onClick={fit} />
            <ShortcutList />
          </div>
        </div>
      </div>
      {single && (
        <ItemPanel
          key={single.id}
          item={single}
          onChange={(fields) => actions.edit(single.id, fields)}
          onPreview={() => actions.loadPreview(single.id, single.linkUrl ?? '')}
        />
      )}
    </div>
  )
}

/** Places the toolbar below what is chosen, or above it where the board ends. */
function placeToolbar(
  { left, right, top, bottom }: NonNullable<ReturnType<typeof boundsOf>>,
  { scale, panX, panY }: BoardView,
  room: { width: number; height: number },
) {
  // Turns board units into pixels. With left 100, right 300, top 100, bottom 200, scale 2, panX 10
  // and panY 20, x is 410, below is 400 + 20 + 14 + 20 = 454, and above is 200 + 20 - 14 - 44 - 16
  // = 146.
  const x = ((left + right) / 2) * scale + panX
  const below = bottom * scale + panY + toolbarGap + 20
  const above = top * scale + panY - toolbarGap - toolbarHeight - 16
  // In a room 480 high, 454 + 44 = 498 doesn't fit, so the toolbar goes to 146; in one 600 high it
  // stays at 454. The limits keep its anchor 40 from either side and at least 8 from the top, even
  // when the chosen items reach beyond the canvas.
  return {
    left: Math.min(Math.max(x, 40), room.width - 40),
    top: Math.max(8, below + toolbarHeight > room.height ? above : below),
  }
}
