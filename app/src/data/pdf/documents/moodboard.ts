import type { Column, ContentStack } from 'pdfmake/interfaces'
import { paperDocument } from '../paper'
import type { PdfDocument } from '../pdfDocument'

export interface MoodboardEntry {
  /** A data address. */
  picture?: string
  caption: string
  comment: string
  linkUrl: string
}

export interface MoodboardPaper {
  title: string
  entries: MoodboardEntry[]
}

declare module '../pdfDocument' {
  interface PdfDocuments {
    moodboard: MoodboardPaper
  }
}

const gap = 16
const column = 249

function blockOf({ picture, caption, comment, linkUrl }: MoodboardEntry, isAlone: boolean): ContentStack {
  return {
    stack: [
      ...(picture
        ? [{ image: picture, fit: (isAlone ? [514, 420] : [column, 280]) as [number, number] }]
        : []),
      ...(caption
        ? [
            {
              text: caption,
              fontSize: 9,
              bold: true,
              margin: [0, 4, 0, 0] as [number, number, number, number],
            },
          ]
        : []),
      ...(comment ? [{ text: comment, fontSize: 10 }] : []),
      ...(linkUrl
        ? [
            {
              text: linkUrl,
              link: linkUrl,
              fontSize: 7,
              color: '#667085',
              margin: [0, 2, 0, 0] as [number, number, number, number],
            },
          ]
        : []),
    ],
  }
}

/** The pictures of a board, two in a row. */
const moodboard: PdfDocument<MoodboardPaper> = {
  build: ({ title, entries }, paper) => {
    const told = entries.filter(
      ({ picture, caption, comment, linkUrl }) => picture || caption || comment || linkUrl,
    )
    const rows = []
    for (let index = 0; index < told.length; index += 2) {
      const row = told.slice(index, index + 2)
      rows.push({
        columns: row.map(
          (entry): Column => ({ width: row.length > 1 ? column : '*', ...blockOf(entry, row.length === 1) }),
        ),
        columnGap: gap,
        margin: [0, 0, 0, 16] as [number, number, number, number],
        unbreakable: true,
      })
    }
    return paperDocument(paper, { kind: paper.t('moodboard.title', 'Moodboard'), title, content: rows })
  },
}
export default moodboard
