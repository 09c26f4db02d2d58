/*
 * Fills a side card with the tree if there is one, or with the issues if building the folders
 * failed; while there is no result at all, the card has just its title.
 */
import { useTranslation } from '@/i18n'
import { SideCard } from '../wizard/StepLayout'
import type { OpenDay } from '../wizard/useOffloadDay'
import { FolderIssues } from './FolderIssues'
import { FolderTreePreview } from './FolderTreePreview'

/** What the drives get, beside the fields that decide it. */
export function OnEachDrive({ offload: { tree, folders, missing } }: { offload: OpenDay }) {
  const { t } = useTranslation()
  // Heading of the card and accessible name of the tree alike.
  const title = t('dataManagement.folders.onEachDrive', 'On each drive')
  return (
    <SideCard title={title}>
      {tree ? (
        <FolderTreePreview tree={tree} label={title} missing={missing} />
      ) : (
        folders && !folders.ok && <FolderIssues issues={folders.issues} />
      )}
    </SideCard>
  )
}
