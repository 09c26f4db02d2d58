/*
 * Holds the actions for one board: adding pictures and links, moving, editing and deleting.
 * Pictures become tasks that run through a queue one by one, where each is compressed, measured,
 * saved and only then put on the board; a failed one stays in the list for a retry. Links are put
 * down at once and get their title and picture afterwards. Changes to items go through
 * addMoodboardItems and updateMoodboardItems, while the tasks are local state and end with the
 * component.
 */
import { useRef, useState } from 'react'
import {
  addMoodboardItems,
  getMoodboardItems,
  type NewMoodboardItem,
  shiftOfPerson,
  updateMoodboardItems,
} from '@/core/preproduction'
import { type Box, boundsOf, boxOf, type Point } from '@/data/preproduction/moodboard'
import { resolveLinkMetadata, uploadLinkThumbnail } from '@/data/preproduction/services/linkPreview'
import type { MoodboardItem } from '@/data/records/moodboardItems'
import { useTranslation } from '@/i18n'
import { stepWithUndo } from '@/shared/hooks/projects/stepWithUndo'
import { useFileFailure } from '@/shared/hooks/storage/useFileFailure'
import { compressImageToWebp } from '@/shared/services/imageProcessor'
import { imageStorageService } from '@/shared/services/imageStorageService'
import { showToast } from '@/shared/services/showToast'
import { generateId } from '@/shared/utils/generateId'

/**
 * A finished upload has no status of its own: its task leaves the list.
 */
export interface UploadTask {
  id: string
  file: File
  status: 'running' | 'error'
  error?: string
  /** Where the picture was dropped. */
  at?: Point
  /** The gesture that added the picture: whatever came with it is undone with it. */
  gesture: string
}

const gap = 24
/**
 * Where the first item of an empty board starts from the left.
 */
const besideTools = 84
const longestSide = 320

/** "wattenbilder.example" is what people type. */
function readAddress(text: string): URL | null {
  const typed = text.trim()
  const address = /^https?:\/\//i.test(typed) ? typed : `https://${typed}`
  if (/\s/.test(typed) || !URL.canParse(address)) return null
  const url = new URL(address)
  // A host without a dot, such as a single word typed by mistake, is no address.
  return url.hostname.includes('.') ? url : null
}

async function sizeOf(image: Blob): Promise<{ width: number; height: number }> {
  const picture = await createImageBitmap(image)
  // Fits the longer side into 320 and never enlarges: 1600 by 800 gets the factor 0.2 and becomes
  // 320 by 160, while 200 by 100 stays as it is.
  const factor = Math.min(1, longestSide / Math.max(picture.width, picture.height))
  const size = { width: Math.round(picture.width * factor), height: Math.round(picture.height * factor) }
  // Frees the decoded picture now instead of whenever memory is collected.
  picture.close()
  return size
}

export type BoardItems = ReturnType<typeof useBoardItems>

/** What can be done with the things on one board. */
export function useBoardItems(projectId: string, sceneId: string) {
  const { t } = useTranslation()
  const explain = useFileFailure()
  const [tasks, setTasks] = useState<readonly UploadTask[]>([])
  /** One after the other: each finds its place behind the last, and a phone has memory for one photo. */
  const queue = useRef(Promise.resolve())
  // Ids of gestures, not of tasks. A ref, because uploads waiting in the queue were set up in an
  // earlier render and still have to see a later cancel.
  const cancelled = useRef<ReadonlySet<string>>(new Set())

  /** Where a new item goes: below everything, in a row as long as the board is wide. */
  const freePlace = (size: { width: number; height: number }): Point => {
    // Read at the moment of placing, not at render, so the picture added just before is already
    // counted.
    const all = getMoodboardItems(sceneId)
    const bounds = boundsOf(all.map(boxOf))
    const last = all.at(-1)
    const shift = shiftOfPerson(projectId)
    if (!bounds || !last) return { x: besideTools + shift, y: gap + shift }
    const box = boxOf(last)
    const right = box.x + box.width + gap
    // A row may be 1200 wide, or as wide as the board already is. With the left edge at 84 and the
    // last item ending at 1000, the next starts at 1024: a width of 240 ends at 1264 and fits
    // below 1284, one of 320 ends at 1344 and opens a new row.
    return right + size.width <= Math.max(bounds.left + 1200, bounds.right)
      ? { x: right + shift, y: box.y }
      : { x: bounds.left + shift, y: bounds.bottom + gap }
  }
  const add = (
    item: Partial<NewMoodboardItem> & Pick<MoodboardItem, 'type'>,
    at?: Point,
    gesture?: string,
  ) => {
    const size = { width: item.width ?? 200, height: item.height ?? 200 }
    // The given place is the middle of the item: 240 by 150 dropped at 500, 400 gets its corner at
    // 380, 325.
    const place = at ? { x: at.x - size.width / 2, y: at.y - size.height / 2 } : freePlace(size)
    return addMoodboardItems([{ project_id: projectId, scene_id: sceneId, ...place, ...item }], {
      description: t('moodboard.added', 'Add to the moodboard'),
      gesture,
    })[0]
  }

  async function upload(task: UploadTask) {
    // Asked only before the work begins, so a picture whose turn has come is still finished and
    // added.
    if (cancelled.current.has(task.gesture)) return
    try {
      const image = await compressImageToWebp(task.file)
      const size = await sizeOf(image)
      // The picture is saved before the item is made, so a failed save leaves no item without its
      // file.
      add(
        { type: 'image', image: await imageStorageService.saveImage(image), ...size },
        task.at,
        task.gesture,
      )
      setTasks((all) => all.filter(({ id }) => id !== task.id))
    } catch {
      const error = explain(t('moodboard.notSaved', 'Not saved. Try another file, or free some space.'))
      // Only a task still in the list is marked, so one that was taken out meanwhile does not come
      // back.
      setTasks((all) =>
        all.map((other) => (other.id === task.id ? { ...task, status: 'error', error } : other)),
      )
    }
  }
  const start = (task: UploadTask) => {
    // upload catches its own failures. A rejected promise here would keep all later pictures from
    // starting.
    queue.current = queue.current.then(() => upload(task))
  }

  /** Asks what a page says of itself, and keeps its picture. Answers whether there is one. */
  const loadPreview = async (id: string, address: string, isNew = false): Promise<boolean> => {
    const { thumbnailUrl, ...metadata } = await resolveLinkMetadata(address)
    const picture = await uploadLinkThumbnail(thumbnailUrl)
    // An older link is left untouched when no picture is found. A new one still takes over the
    // title and whatever else was learned.
    if (!picture && !isNew) return false
    // Nobody did this, and Undo takes the link away as a whole.
    updateMoodboardItems(new Map([[id, { ...metadata, thumbnailUrl: picture }]]), { isAutomatic: true })
    return picture !== ''
  }

  return {
    tasks,
    loadPreview: (id: string, address: string) => loadPreview(id, address),
    addImages(files: readonly File[], at?: Point) {
      // One id for all files of a call, so that a single undo takes them back together.
      const gesture = generateId()
      // Dropped pictures are fanned out by 24 each: the third of a drop at 100, 100 lies at 148,
      // 148. Without a place, each finds its own when its turn comes.
      const added = files.map(
        (file, index): UploadTask => ({
          id: generateId(),
          file,
          status: 'running',
          gesture,
          at: at && { x: at.x + index * gap, y: at.y + index * gap },
        }),
      )
      setTasks((all) => [...all, ...added])
      for (const task of added) start(task)
    },
    retry(task: UploadTask) {
      // Needs a new gesture, as the old one may be among the cancelled, and upload would then pass
      // over it without a word.
      const again: UploadTask = { ...task, status: 'running', error: undefined, gesture: generateId() }
      setTasks((all) => all.map((other) => (other.id === task.id ? again : other)))
      start(again)
    },
    /** What is on the board already stays. */
    cancel: () => {
      // Waiting uploads are not taken out of the queue; they find their gesture here and return at
      // once. Failed tasks stay listed and can still be retried.
      cancelled.current = new Set(tasks.map(({ gesture }) => gesture))
      setTasks((all) => all.filter(({ status }) => status === 'error'))
    },
    dismiss: (id: string) => setTasks((all) => all.filter((task) => task.id !== id)),
    async addLink(text: string, at?: Point) {
      const url = readAddress(text)
      if (!url) {
        showToast({
          type: 'error',
          message: t('moodboard.noAddress', 'This is no web address: {text}', { text: text.slice(0, 60) }),
        })
        return
      }
      const linkDomain = url.hostname.replace(/^www\./, '')
      // The domain serves as title until the page has been asked, so the link shows something even
      // when the page gives no answer.
      const item = add(
        { type: 'link', linkUrl: url.href, linkDomain, linkTitle: linkDomain, width: 240, height: 150 },
        at,
      )
      if (item) await loadPreview(item.id, url.href, true)
    },
    move: (boxes: ReadonlyMap<string, Box>) =>
      updateMoodboardItems(boxes, { description: t('moodboard.moved', 'Arrange the moodboard') }),
    edit: (id: string, fields: Partial<MoodboardItem>) =>
      updateMoodboardItems(new Map([[id, fields]]), {
        description: t('moodboard.edited', 'Edit the moodboard'),
      }),
    // Items are marked as deleted, all in one update, so that one undo brings back the whole
    // selection.
    remove: (ids: ReadonlySet<string>) =>
      stepWithUndo(t('moodboard.deleted', 'Deleted from the moodboard'), () =>
        updateMoodboardItems(new Map([...ids].map((id) => [id, { deleted: true }]))),
      ),
  }
}
