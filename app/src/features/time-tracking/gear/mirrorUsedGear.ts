/*
 * Brings the gear noted in time entries over into the projects that their timesheets are linked
 * to. It groups the entries by project, sums up the gear for each, and updates a project only if
 * its signature differs from that of the last run. The signatures live in the module, so the first
 * run after a start compares with nothing.
 */
import { groupBy } from '@common/groupBy'
import { loadGearTitle } from '@/core/devices/gearTitle'
import { updateProject } from '@/core/projects'
import { getRecords } from '@/core/records'
import { actingUid } from '@/data/auth'
import { gearSets } from '@/data/records/gearSets'
import { ownedGear } from '@/data/records/ownedGear'
import { projects } from '@/data/records/projects'
import { timeEntries } from '@/data/records/timeEntries'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import {
  aggregateGearUsage,
  applyGearMirror,
  gearUsageSignature,
  hasMirroredGear,
} from '@/data/time-tracking'
import { translate } from '@/i18n'
import { localUid } from '@/shared/utils/localUid'

/** What each project was told last, so that most edits end here. */
let told = new Map<string, string>()

/** Writes the days on which own gear was used into the projects of its timesheets. */
export async function mirrorUsedGear(): Promise<void> {
  // The only wait, and it comes before any record is read. From here on the run goes through in
  // one piece, so two runs can't mix up their signatures.
  const titleOf = await loadGearTitle()
  // Deleted and unlinked timesheets are absent here, so their entries fall under no project.
  const projectOf = new Map(
    getRecords(timesheetProjects).flatMap(({ id, linkedProjectId, deleted }) =>
      linkedProjectId && !deleted ? [[id, linkedProjectId]] : [],
    ),
  )
  const used = getRecords(timeEntries).filter(({ gearUsage, deleted }) => gearUsage?.length && !deleted)
  const byProject = groupBy(used, ({ timesheetProjectId }) => projectOf.get(timesheetProjectId))
  const owner = actingUid()
  const next = new Map<string, string>()
  for (const project of getRecords(projects)) {
    const entries = byProject.get(project.id) ?? []
    // A project without entries still goes on if it has mirrored gear, as that has to be taken out
    // again.
    if (!entries.length && !hasMirroredGear(project, owner)) continue
    const desired = aggregateGearUsage(entries, getRecords(ownedGear), getRecords(gearSets), titleOf)
    // The owner is part of it, so a change of account counts as a change even with equal gear.
    const signature = `${owner} ${gearUsageSignature(desired, project)}`
    next.set(project.id, signature)
    if (told.get(project.id) === signature) continue
    const syncCategoryName = translate('gearSync.categoryName', 'From time tracking')
    updateProject(
      project.id,
      (current) => applyGearMirror(current, desired, { syncCategoryName, owner, unnamedOwner: localUid }),
      {
        skipHistory: true,
      },
    )
  }
  // Replaced only at the end: if an update throws, the old signatures stay and the next run tries
  // again.
  told = next
}
