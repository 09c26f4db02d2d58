/*
 * Makes the day's folders on the drives and shows for each drive how that went. A run is started
 * by `createNow`, and the creation state that comes in as a prop grows with each folder reported,
 * which redraws the rows. Once the folders are there and nothing runs, the main button no longer
 * creates but leads on to the transfer step.
 */
import { FolderPlus } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { Button, Notice, ProgressBar } from '@/shared/components'
import { OnEachDrive } from '../folders/OnEachDrive'
import { StepLayout } from '../wizard/StepLayout'
import type { StepProps } from '../wizard/stepProps'
import { folderKey, type MadeFolder } from './driveFolders'
import { MissingCopies } from './MissingCopies'
import { OnlyOnComputers } from './OnlyOnComputers'
import type { useCreateFolders } from './useCreateFolders'
import { useCreateNow } from './useCreateNow'
import './CreateStep.css'

export interface CreationProps {
  /**
   * Passed in and not made here, so the result of a run lasts as long as the component that calls
   * useCreateFolders, not just as long as this step.
   */
  creation: ReturnType<typeof useCreateFolders>
}

/** The folders are made on each drive; what is there already stays as it is. */
export function CreateStep({ offload, goTo, creation: creator }: StepProps & CreationProps) {
  const { t, tPlural } = useTranslation()
  // The create button stays usable with no drive online as long as one of them has a handle.
  // `missing.size` is the number on it; at 0 the button has a text without a number.
  const { drives, online, hasFolders, missing, canCopy } = offload
  // `creation` is null until the first run, which is why the rows fall back to no folders and a
  // count of 0.
  const { creation, cancel } = creator
  const { createNow, isRunning } = useCreateNow(offload, creator)
  return (
    <StepLayout side={<OnEachDrive offload={offload} />}>
      <section className="ui-card create-step">
        <h2>{t('dataManagement.create.heading', 'Folders on the drives')}</h2>
        {!canCopy && <OnlyOnComputers />}
        <MissingCopies offload={offload} />
        <ul>
          {drives.map((drive) => (
            <li key={drive.handleId}>
              <b className="clip">{drive.label}</b>
              <DriveOutcome
                made={creation?.made[drive.handleId]}
                count={creation?.count ?? 0}
                isRunning={isRunning}
                missing={drive.isOnline ? drive.missing?.length : undefined}
              />
            </li>
          ))}
        </ul>
        <footer>
          <span className="grow">
            {t('dataManagement.create.safe', 'Nothing that is on the drives is changed.')}
          </span>
          {isRunning && <Button onClick={cancel}>{t('ui.cancel', 'Cancel')}</Button>}
          {hasFolders && !isRunning ? (
            <Button variant="primary" onClick={() => goTo('transfer')}>
              {t('dataManagement.copyCard', 'Copy card')}
            </Button>
          ) : (
            canCopy && (
              <Button
                variant="primary"
                icon={FolderPlus}
                busy={isRunning}
                disabled={!online.length && drives.every(({ handle }) => !handle)}
                onClick={() => void createNow()}
              >
                {missing.size
                  ? tPlural('dataManagement.create.folders', missing.size, {
                      one: 'Create {count} folder',
                      other: 'Create {count} folders',
                    })
                  : t('dataManagement.create.all', 'Create folders')}
              </Button>
            )
          )}
        </footer>
      </section>
    </StepLayout>
  )
}

interface DriveOutcomeProps {
  /**
   * Undefined until a run reports the first folder of this drive. A drive without a handle is
   * skipped by the run and never gets a list.
   */
  made: readonly MadeFolder[] | undefined
  /**
   * The folders of the whole tree, nested ones included, for one drive.
   */
  count: number
  isRunning: boolean
  /** Folders that the drive lacks; undefined while it isn't there. */
  missing: number | undefined
}

function DriveOutcome({ made, count, isRunning, missing }: DriveOutcomeProps) {
  const { t } = useTranslation()
  const failed = (made ?? []).filter(({ outcome }) => 'error' in outcome)
  // Failed folders count as progress too, but those below them are never reported. Of 8 folders,
  // one that fails with 2 below it leaves the bar at 6 / 8 = 0.75. Math.max keeps a count of 0
  // from dividing by zero.
  if (isRunning && made) {
    return (
      <ProgressBar
        value={made.length / Math.max(count, 1)}
        label={t('dataManagement.step.create', 'Create')}
      />
    )
  }
  // Stands after the progress bar, so failures are told only when the run is over, and before the
  // count of missing folders, which would hide them. Five paths are listed at most.
  if (failed.length > 0) {
    return (
      <Notice tone="error" title={t('dataManagement.create.failed', 'Some folders could not be made')}>
        {t(
          'dataManagement.create.why',
          'Is the drive full, locked or unplugged? What was made stays. Try again when it is back.',
        )}
        <ul>
          {failed.slice(0, 5).map(({ path }) => (
            <li key={folderKey(path)}>{path.join(' / ')}</li>
          ))}
        </ul>
      </Notice>
    )
  }
  // Undefined has to be checked by itself, since 0 is falsy as well: 3 gives '3 new', 0 gives
  // 'Created'.
  return (
    <span className="secondary">
      {missing === undefined
        ? t('dataManagement.drives.gone', 'Not connected')
        : missing
          ? t('dataManagement.create.new', '{count} new', { count: missing })
          : t('dataManagement.create.done', 'Created')}
    </span>
  )
}
