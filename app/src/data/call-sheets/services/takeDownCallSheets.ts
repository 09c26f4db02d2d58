import { getCurrentUid } from '@/data/auth'
import { enqueueSideEffect } from '@/data/sync/side-effects/queue'
import type { Project } from '@/types'
import { pathOfSheet } from '../publishedFiles'

export const takeDownKind = 'call-sheet-take-down'

export interface SheetRemoval {
  path: string
  /** The project; missing in what an earlier version has queued. */
  projectId?: string
  uid?: string
}

/** Takes down the sheets of a project that is deleted for good, as soon as the server can be had. */
export async function takeDownCallSheets({ id, callSheets = [] }: Project): Promise<void> {
  const uid = getCurrentUid()
  if (!uid) return
  for (const { published } of callSheets) {
    if (!published) continue
    const path = pathOfSheet(published.folder, published.fileName)
    await enqueueSideEffect(takeDownKind, { path, projectId: id, uid } satisfies SheetRemoval)
  }
}

/** Takes one paper off the web, as soon as the server can be had: whoever has its address finds nothing there. */
export const takeDownCallSheet = async (published: { folder: string; fileName: string }): Promise<void> => {
  const path = pathOfSheet(published.folder, published.fileName)
  await enqueueSideEffect(takeDownKind, { path } satisfies SheetRemoval)
}
