import { getCurrentUid } from '@/data/auth'
import type { CallSheet } from '@/data/records/project-sections/callSheets'
import { enqueueSideEffect } from '@/data/sync/side-effects/queue'
import { pathOfSheet } from '../publishedFiles'

export const takeDownKind = 'call-sheet-take-down'

/** For a project that is deleted for good: as soon as the server can be had, the links of its sheets lead nowhere. */
export async function takeDownCallSheets(sheets: readonly CallSheet[]): Promise<void> {
  const uid = getCurrentUid()
  for (const { published } of sheets) {
    if (published && published.folder === uid)
      await enqueueSideEffect(takeDownKind, { path: pathOfSheet(published.folder, published.fileName) })
  }
}
