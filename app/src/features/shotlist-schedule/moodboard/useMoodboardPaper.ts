/*
 * Turns the items of a board into plain data for a PDF, which it doesn't make itself. The hook
 * only binds the translation and the scene numbers; the function it returns filters, sorts and
 * reads pictures, then answers with one tuple. Entries are filled one after another, so they keep
 * the sorted order.
 */
import { findProject } from '@/core/projects'
import { isOwnPicture } from '@/data/cloud-storage'
import type { PdfDocuments } from '@/data/pdf'
import { isMoodboardScene } from '@/data/preproduction'
import type { MoodboardItem } from '@/data/records/moodboardItems'
import type { Scene } from '@/data/records/scenes'
import { useTranslation } from '@/i18n'
import { toIsoDay } from '@/shared/utils/dates'
import { printablePicture } from '../papers/printablePicture'
import { useSceneNumber } from '../shell/SceneTag'

const pictureEdge = 1000

const printable = async (reference: string | undefined) =>
  isOwnPicture(reference) ? printablePicture(reference, pictureEdge) : undefined

/**
 * Collects a board for its paper, the pictures in the order in which one reads them. Answers the file's name too, and how
 * many pictures this device doesn't have.
 */
export function useMoodboardPaper() {
  const { t } = useTranslation()
  const numberOf = useSceneNumber()
  return async (
    scene: Scene,
    items: readonly MoodboardItem[],
  ): Promise<[PdfDocuments['moodboard'], name: string, missing: number]> => {
    // Rows go before columns: items at x 200, y 0 and x 0, y 50 print in that order. The filter
    // makes a new array, so sorting in place leaves the caller's items alone.
    const shown = items
      .filter(({ visible }) => visible !== false)
      .sort((first, second) => first.y - second.y || first.x - second.x)
    const entries = []
    let missing = 0
    for (const { image, thumbnailUrl, caption, comment, linkUrl, linkTitle } of shown) {
      const picture = await printable(image || thumbnailUrl)
      // A reference that isOwnPicture turns down prints without a picture too, but isn't counted
      // as missing.
      if (!picture && isOwnPicture(image || thumbnailUrl)) missing += 1
      entries.push({
        picture,
        caption: caption || linkTitle || '',
        comment: comment ?? '',
        linkUrl: linkUrl ?? '',
      })
    }
    const title = isMoodboardScene(scene)
      ? findProject(scene.project_id)?.name || t('moodboard.title', 'Moodboard')
      : `${numberOf(scene)} ${scene.heading}`.trim()
    const day = toIsoDay()
    return [{ title, entries }, `moodboard-${scene.scene_number || 'export'}-${day}`, missing]
  }
}
