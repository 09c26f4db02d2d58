/*
 * Lists the drives of the production and lets somebody add, rename, remove and reconnect them. The
 * list is stored in the data project, so a change here holds for its other days too, while the
 * live state of each drive comes from `offload`. Removal takes one of two ways: a drive without
 * copies goes at once, and one with copies first opens RemoveDriveDialog, whose answer decides
 * whether it is also kept among the lost ones.
 */
import { HardDrive, Plus } from 'lucide-react'
import { useState } from 'react'
import { hasBeenCopiedTo, updateDataProject } from '@/core/data-management'
import { offloadLimits } from '@/data/data-management'
import { useTranslation } from '@/i18n'
import { Button, DeleteButton, EmptyState } from '@/shared/components'
import { stepWithUndo } from '@/shared/hooks/projects/stepWithUndo'
import { OnEachDrive } from '../folders/OnEachDrive'
import { StepLayout } from '../wizard/StepLayout'
import type { StepProps } from '../wizard/stepProps'
import { DriveNameField } from './DriveNameField'
import { useDriveWord } from './driveWords'
import { MissingCopies } from './MissingCopies'
import { OnlyOnComputers } from './OnlyOnComputers'
import { RemoveDriveDialog } from './RemoveDriveDialog'
import type { Drive } from './useDrives'
import { usePickDrive } from './usePickDrive'
import './DrivesStep.css'

/** The step that chooses one to three drives, which serve all days of the production. */
export function DrivesStep({ offload, goTo }: StepProps) {
  const { t } = useTranslation()
  const wordOf = useDriveWord()
  // Where `canCopy` is false, the buttons to add a drive or choose it again are hidden, and Next
  // doesn't wait for a drive to be online.
  const { dataProject, drives, online, canCopy, reconnectDrives, refreshDrives } = offload
  const { addDrive, pickAgain } = usePickDrive(dataProject, drives)
  // Drives that a permission prompt may bring back. One that is offline although permission is
  // granted has another trouble, such as being unplugged, and asking again wouldn't help.
  const asking = drives.filter(({ handle, isOnline, permissionState }) => {
    return handle && !isOnline && permissionState !== 'granted'
  })
  // Edits the stored entries in `dataProject.drives`, not the `drives` of `offload`, so that
  // online and permission states don't end up in the record.
  const setDrives = (edit: (list: typeof dataProject.drives) => typeof dataProject.drives) =>
    updateDataProject(dataProject.id, { drives: edit(dataProject.drives) })
  // The drive that the dialog asks about; the dialog is open just while this is set.
  const [leaving, setLeaving] = useState<Drive>()
  // Called without the second argument when a drive has no copies: nobody was asked, and it
  // doesn't count as lost.
  const remove = ({ handleId, label }: Drive, { isLost = false } = {}) => {
    // Closes the dialog, which calls this directly and doesn't close itself. Without a dialog it
    // changes nothing.
    setLeaving(undefined)
    // A record may have no `lostDrives` yet; that counts as an empty list.
    const { drives: known, lostDrives = [] } = dataProject
    // Takes the stored entry and not the Drive passed in, so that `lostDrives` holds the same kind
    // of entries as `drives`.
    const gone = isLost ? known.filter((drive) => drive.handleId === handleId) : []
    // Both lists change in one update, so a lost drive is never missing from both. With drives A
    // and B, losing A leaves B in `drives` and adds A to `lostDrives`; if A still exists
    // somewhere, `lostDrives` isn't written at all.
    stepWithUndo(t('dataManagement.cards.removed', '{label} removed', { label }), () =>
      updateDataProject(dataProject.id, {
        drives: known.filter((drive) => drive.handleId !== handleId),
        ...(isLost && { lostDrives: [...lostDrives, ...gone] }),
      }),
    )
  }
  // The refresh waits until addDrive has resolved, as an earlier one couldn't take in the new
  // drive.
  const add = () => void addDrive().then(refreshDrives)

  return (
    <StepLayout side={<OnEachDrive offload={offload} />}>
      <section className="ui-card drives-step">
        <h2>{t('dataManagement.step.drives', 'Drives')}</h2>
        {!canCopy && <OnlyOnComputers />}
        <MissingCopies offload={offload} />
        {!drives.length && canCopy && (
          <EmptyState
            icon={HardDrive}
            title={t('dataManagement.drives.none', 'Where do the cards go?')}
            description={t(
              'dataManagement.drives.why',
              'Choose two drives or more: a card can be formatted once every file is on two of them.',
            )}
            action={{ label: t('dataManagement.drives.choose', 'Choose a drive'), onClick: add }}
          />
        )}
        <ul>
          {drives.map((drive) => (
            <li key={drive.handleId} className="drive-row">
              <i className={drive.isOnline ? 'drive-dot is-online' : 'drive-dot'} aria-hidden="true" />
              <DriveNameField
                label={drive.label}
                onChange={(label) =>
                  setDrives((list) =>
                    list.map((entry) => (entry.handleId === drive.handleId ? { ...entry, label } : entry)),
                  )
                }
              />
              <span className="secondary state">{wordOf(drive)}</span>
              {canCopy && !drive.isOnline && drive.needsRepick && (
                <Button onClick={() => void pickAgain(drive).then(refreshDrives)}>
                  {t('dataManagement.drives.pickAgain', 'Choose again')}
                </Button>
              )}
              <DeleteButton
                label={t('dataManagement.drives.remove', 'Remove {name}', { name: drive.label })}
                onDelete={() => (hasBeenCopiedTo(drive.handleId) ? setLeaving(drive) : remove(drive))}
              />
            </li>
          ))}
        </ul>
        {canCopy && drives.length > 0 && drives.length < offloadLimits.drives && (
          <Button variant="quiet" icon={Plus} onClick={add}>
            {t('dataManagement.drives.add', 'Add a drive')}
          </Button>
        )}
        {drives.length === 1 && (
          <p className="secondary">
            {t('dataManagement.drives.oneOnly', 'With one drive there is one copy only. Add a second one.')}
          </p>
        )}
        {drives.length > 0 && (
          <footer>
            <span className="grow">
              {asking.length > 0 && (
                <Button onClick={() => void reconnectDrives(asking)}>
                  {t('dataManagement.drives.allow', 'Let Kelvora use the drives again')}
                </Button>
              )}
            </span>
            <Button variant="primary" disabled={canCopy && !online.length} onClick={() => goTo('create')}>
              {t('dataManagement.next', 'Next')}
            </Button>
          </footer>
        )}
      </section>
      {leaving && (
        <RemoveDriveDialog
          name={leaving.label}
          onClose={() => setLeaving(undefined)}
          onRemove={(how) => remove(leaving, how)}
        />
      )}
    </StepLayout>
  )
}
