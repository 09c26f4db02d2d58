import { subscribeToChanges } from '@/core/records'
import { takeDownCallSheet } from '@/data/call-sheets/services/takeDownCallSheets'
import { projects } from '@/data/records/projects'
import type { Project } from '@/types'

/**
 * Takes published call sheets off the web that nothing names any more. Two people had published the same one at once, and
 * only the later link stays; or whoever had published a new one took its making back. Answers how to stop.
 */
export const followLostSheets = (): (() => void) =>
  subscribeToChanges((changes, { received }) => {
    for (const { key, before, after } of changes) {
      if (key !== projects.key || !before || !after) continue
      const { callSheets: sheets = [] } = after as Project
      for (const { id, published: was } of (before as Project).callSheets ?? []) {
        if (!was) continue
        const sheet = sheets.find((other) => other.id === id)
        const is = sheet?.published
        // The device on which something was done takes the paper down, not those that hear of it.
        const isLost = received ? is && was.fileName !== is.fileName : !sheet
        if (isLost) void takeDownCallSheet(was)
      }
    }
  })
