import { subscribeToChanges } from '@/core/records'
import { findMovedVersions } from '@/data/projects'
import { projects } from '@/data/records/projects'
import { translate } from '@/i18n'
import { showToast } from '@/shared/services/showToast'
import type { Project } from '@/types'

/** The number of a version may be out on paper by the time that others turn out to have kept one under it, too. */
export default function announceMovedVersions(): void {
  subscribeToChanges((changes, { received }) => {
    for (const { key, before, after } of received ? changes : []) {
      if (key !== projects.key || !before || !after) continue
      for (const { was, now } of findMovedVersions(before as Project, after as Project)) {
        showToast({
          type: 'warning',
          persist: true,
          title: translate(
            'workspace.versions.moved',
            'Your version {was} of {project} is version {now} now',
            {
              was,
              now,
              project: (after as Project).name,
            },
          ),
          message: translate(
            'workspace.versions.movedText',
            'Another device had kept a version {was} as well. Check the number on what you have sent or printed.',
            { was },
          ),
        })
      }
    }
  })
}
