import { subscribeToChanges } from '@/core/records'
import { takeDownCallSheet } from '@/data/call-sheets/services/takeDownCallSheets'
import { projects } from '@/data/records/projects'
import type { Project } from '@/types'

/**
 * Takes published call sheets off the web that nothing names any more. Two people had published the same one at once, and
 * only the later link stays; or somebody has undone the making of a sheet. Answers how to stop.
 */
export const followLostSheets = (): (() => void) =>
  subscribeToChanges((changes, { received }) => {
    for (const { key, before, after } of changes) {
      if (key !== projects.key || !before || !after) continue
      const { callSheets: sheets = [] } = after as Project
      for (const { id, published: was } of (before as Project).callSheets ?? []) {
        if (!was) continue
        const is = sheets.find((sheet) => sheet.id === id)?.published
        // The device on which it got lost takes the paper down, not those that hear of it.
        const isLost = is ? was.fileName !== is.fileName : !received
        if (isLost) void takeDownCallSheet(was)
      }
    }
  })
