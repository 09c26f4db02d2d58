/*
 * Shows the folders of the day for a last look, with the drives that get them at the side, and
 * leads on to the drives step. Everything comes from offload; what is worked out here is how many
 * earlier days share a drive with this one, for the banner. If the folders can't be built, the
 * issues take the place of the tree, and both copying as text and going on are off.
 */
import { getTransferSessions } from '@/core/data-management'
import { useTranslation } from '@/i18n'
import { Button, CopyButton } from '@/shared/components'
import { SideCard, StepLayout } from '../wizard/StepLayout'
import type { StepProps } from '../wizard/stepProps'
import { FolderIssues } from './FolderIssues'
import { FolderTreePreview } from './FolderTreePreview'
import { flattenTreeRows } from './flattenTreeRows'
import { MergeBanner } from './MergeBanner'
import { ReviewDriveRow } from './ReviewDriveRow'
import './ReviewStep.css'

/** The folders once more before they are made, and where. */
export function ReviewStep({ offload, goTo }: StepProps) {
  const { t } = useTranslation()
  // Without canCopy the rows get no Reconnect button, and the main button says "Next" even if
  // there are no drives; with it, an empty list makes it "Choose drives".
  const { tree, folders, drives, earlier, missing, canCopy, reconnectDrives } = offload
  // Sessions and drives are matched by handleId, so a drive with another label still counts.
  const ids = drives.map(({ handleId }) => handleId)
  // A day counts once, as soon as one of its sessions used one of these drives: a day with three
  // sessions on the same drive adds 1, not 3. Without drives nothing matches, the count is 0 and
  // the banner stays away.
  const daysThere = earlier.filter(({ id }) =>
    getTransferSessions(id).some((session) => session.drives.some(({ handleId }) => ids.includes(handleId))),
  )
  const title = t('dataManagement.folders.onEachDrive', 'On each drive')
  return (
    <StepLayout
      side={
        drives.length > 0 && (
          <SideCard title={t('dataManagement.step.drives', 'Drives')}>
            <ul>
              {drives.map((drive) => (
                <ReviewDriveRow
                  key={drive.handleId}
                  drive={drive}
                  onProbe={canCopy ? () => void reconnectDrives([drive]) : undefined}
                />
              ))}
            </ul>
          </SideCard>
        )
      }
    >
      <section className="ui-card review-step">
        <MergeBanner count={daysThere.length} driveLabels={drives.map(({ label }) => label)} />
        <h2>{title}</h2>
        {tree ? (
          <FolderTreePreview tree={tree} label={title} missing={missing} />
        ) : (
          folders && !folders.ok && <FolderIssues issues={folders.issues} />
        )}
        <footer>
          <span className="grow">
            {tree && (
              <CopyButton
                text={treeAsText(tree)}
                label={t('dataManagement.folders.copyTree', 'Copy as text')}
              />
            )}
          </span>
          <Button variant="primary" disabled={!tree} onClick={() => goTo('drives')}>
            {drives.length || !canCopy
              ? t('dataManagement.next', 'Next')
              : t('dataManagement.day.chooseDrives', 'Choose drives')}
          </Button>
        </footer>
      </section>
    </StepLayout>
  )
}

/** The folders as a text to copy, for a computer whose browser makes none: it tells what to make by hand. */
const treeAsText = (tree: unknown) =>
  flattenTreeRows(tree, () => '', Number.POSITIVE_INFINITY)
    .rows.map(({ name, depth }) => `${'  '.repeat(depth)}${name}`)
    .join('\n')
