import { subscribeToChanges } from '@/core/records'
import { takeDownCallSheet } from '@/data/call-sheets/services/takeDownCallSheets'
import { projects } from '@/data/records/projects'
import type { Project } from '@/types'

/**
 * Takes published call sheets off the web that nothing names any more: two people had published the same one at once, and
 * only the later link stays. Answers how to stop.
 */
export const followLostSheets = (): (() => void) =>
  subscribeToChanges((changes, { received }) => {
    if (!received) return
    for (const { key, before, after } of changes) {
      if (key !== projects.key || !before || !after) continue
      const { callSheets: sheets = [] } = after as Project
      for (const { id, published: was } of (before as Project).callSheets ?? []) {
        const is = sheets.find((sheet) => sheet.id === id)?.published
        if (was && is && was.fileName !== is.fileName) void takeDownCallSheet(was)
      }
    }
  })
