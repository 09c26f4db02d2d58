/*
 * Turns the chosen shots into pdfmake content: one header that starts a new page, then one
 * unbreakable block per shot with its number, title, description and pictures.
 */
import type { Content } from 'pdfmake/interfaces'
import { printableImage } from '@/shared/utils/printableImage'
import { trimmedText } from '@/shared/utils/shape'
import { pdfRuns } from '../pdfText'
import type { PdfShot } from '../snapshotTypes'
import type { PrintContext } from './printContext'

const picturesOf = (shot: PdfShot): string[] =>
  (shot.media_assets ?? []).flatMap(({ type, data, uri }) => {
    // Inline data wins over the uri. What fails the printable pattern is dropped, so pdfmake never
    // gets it.
    const picture = data ?? uri ?? ''
    return type === 'image' && printableImage.test(picture) ? [picture] : []
  })

/** The chosen shots with their pictures, on pages of their own behind the list. */
export function shotList({ options, theme, t }: PrintContext): Content[] {
  const shots = options.shots ?? []
  // Without shots there is no header either, and so no page break.
  if (!shots.length) return []
  return [
    {
      text: pdfRuns(t('project.print.shots')),
      style: 'categoryHeader',
      color: theme.category,
      pageBreak: 'before',
    },
    ...shots.map((shot): Content => {
      // Scene 12 and shot 3 give "12 / 3"; if one is missing, the other stands without a slash.
      const number = [shot.scene_number, shot.shot_number].filter(Boolean).join(' / ')
      const title = [number, trimmedText(shot.title) || trimmedText(shot.name)].filter(Boolean).join('  ')
      return {
        unbreakable: true,
        margin: [0, 10, 0, 0],
        stack: [
          { text: pdfRuns(title), bold: true },
          { text: pdfRuns(trimmedText(shot.description)), color: theme.details },
          ...picturesOf(shot).map((image): Content => ({ image, fit: [250, 160], margin: [0, 4, 0, 0] })),
        ],
      }
    }),
  ]
}
