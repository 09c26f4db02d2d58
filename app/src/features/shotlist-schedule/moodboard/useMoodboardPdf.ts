/*
 * Sorts the items of a board, reads their pictures one by one and hands the result to the shared
 * PDF export, whose progress it passes on to the caller.
 */
import { isOwnPicture } from '@/data/cloud-storage'
import { isMoodboardScene } from '@/data/preproduction'
import type { MoodboardItem } from '@/data/records/moodboardItems'
import type { Scene } from '@/data/records/scenes'
import { useTranslation } from '@/i18n'
import { useDocumentExport } from '@/shared/hooks/documents/useDocumentExport'
import { toIsoDay } from '@/shared/utils/dates'
import { printablePicture } from '../papers/printablePicture'

const pictureEdge = 1000

const printable = async (reference: string | undefined) =>
  isOwnPicture(reference) ? printablePicture(reference, pictureEdge) : undefined

/** A board as a paper, its pictures in the order in which one reads them. */
export function useMoodboardPdf() {
  const { t } = useTranslation()
  const { progress, exportPdf } = useDocumentExport()
  return {
    progress,
    async exportMoodboardPdf(scene: Scene, items: readonly MoodboardItem[]) {
      if (!items.length) return
      // An item without a value for visible is shown; only an explicit false hides it.
      const shown = items
        .filter(({ visible }) => visible !== false)
        .sort((first, second) => first.y - second.y || first.x - second.x)
      const entries = []
      // Each picture is awaited inside the loop, so entries keep the sorted order.
      for (const { image, thumbnailUrl, caption, comment, linkUrl, linkTitle } of shown)
        entries.push({
          picture: await printable(image || thumbnailUrl),
          caption: caption || linkTitle || '',
          comment: comment ?? '',
          linkUrl: linkUrl ?? '',
        })
      // A scene's own board is titled by number and heading, and trim drops the space left over
      // when one of them is empty.
      const title = isMoodboardScene(scene)
        ? t('moodboard.title', 'Moodboard')
        : `${scene.scene_number} ${scene.heading}`.trim()
      const day = toIsoDay()
      // Scene 12 gives "moodboard-12-" and the day; a board without a scene number says "export"
      // in its place.
      await exportPdf('moodboard', { title, entries }, `moodboard-${scene.scene_number || 'export'}-${day}`)
    },
  }
}
