import type { Content } from 'pdfmake/interfaces'
import { pdfRuns } from '../pdfText'
import type { ComposerSeller } from './composerPayload'

/** The seller's legal notice, small and centred below everything else. Empty without one. */
export function buildImpressumFooter(
  profile: ComposerSeller | null | undefined,
  { accentColor }: { accentColor?: string | null } = {},
): Content {
  const notice = profile?.legalNotice?.trim()
  if (!notice) return { text: '', fontSize: 7 }
  return {
    text: pdfRuns(notice),
    fontSize: 7,
    alignment: 'center',
    color: accentColor || '#666',
    lineHeight: 1.2,
    margin: [40, 8, 40, 8],
  }
}

/** What a letter is about, above its first line. */
export function buildPdfSubjectLine({
  subject,
  accentColor,
}: {
  subject?: string
  accentColor: string
}): Content[] {
  const text = subject?.trim()
  if (!text) return []
  return [{ text: pdfRuns(text), bold: true, fontSize: 11, color: accentColor, margin: [0, 10, 0, 6] }]
}
