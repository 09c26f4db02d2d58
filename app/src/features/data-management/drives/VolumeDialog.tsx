/*
 * Lets somebody choose a card or a drive from the volumes that are plugged in, whenever a request
 * is waiting. VolumeDialog shows Volumes for as long as there is a request, and Volumes reads the
 * list again and again while it is open. The choice goes back through `answer`, as a place made
 * from path and name, or as nothing when somebody cancels.
 */
import { useEffect } from 'react'
import { desktopPlace } from '@/core/data-management'
import { formatGigabytes } from '@/data/shooting-reports'
import { useTranslation } from '@/i18n'
import { Button, Dialog, Notice } from '@/shared/components'
import { useCopyVolumes } from './useCopyVolumes'
import { useVolumeRequest } from './volumeRequest'
import './VolumeDialog.css'

/** Somebody plugs a card in while the list is open. */
const looksEveryMs = 2000

/** What is plugged in, where the desktop shell tells: nobody has to look for it in folders. */
export function VolumeDialog() {
  // Without a request Volumes isn't mounted, so nothing is read and no timer runs.
  const request = useVolumeRequest()
  return request && <Volumes {...request} />
}

/**
 * `kind` chooses the title and the size shown: the total for a card, the free space for a drive.
 * Bytes are divided by 1e9, so 64,000,000,000 becomes 64; a size of null shows nothing.
 */
function Volumes({ kind, answer }: NonNullable<ReturnType<typeof useVolumeRequest>>) {
  const { t } = useTranslation()
  const { volumes, loading, error, refresh } = useCopyVolumes()
  useEffect(() => {
    // Each refresh clears the error as it begins, so a running timer would make the notice and its
    // button come and go. Trying again clears it too, which runs this effect anew and starts the
    // timer.
    if (error) return
    const timer = setInterval(() => void refresh(), looksEveryMs)
    return () => clearInterval(timer)
  }, [refresh, error])
  return (
    <Dialog
      isOpen
      title={
        kind === 'card'
          ? t('dataManagement.choose.card', 'Choose card')
          : t('dataManagement.drives.choose', 'Choose a drive')
      }
      onClose={() => answer()}
      actions={<Button onClick={() => answer()}>{t('ui.cancel', 'Cancel')}</Button>}
    >
      {error && (
        <Notice tone="error">
          <p>{t('dataManagement.volumes.failed', 'The Mac app doesn’t tell what is plugged in.')}</p>
          <Button busy={loading} onClick={() => void refresh()}>
            {t('ui.tryAgain', 'Try again')}
          </Button>
        </Notice>
      )}
      {!error && !volumes.length && (
        <p className="secondary">{t('dataManagement.volumes.none', 'Nothing is plugged in yet.')}</p>
      )}
      <ul className="volume-list">
        {volumes.map(({ path, name, totalBytes, freeBytes }) => (
          <li key={path}>
            <button type="button" onClick={() => answer(desktopPlace(path, name))}>
              <b className="clip">{name}</b>
              <span className="secondary">
                {kind === 'card'
                  ? totalBytes !== null && formatGigabytes(totalBytes / 1e9)
                  : freeBytes !== null &&
                    t('dataManagement.volumes.free', '{size} free', {
                      size: formatGigabytes(freeBytes / 1e9),
                    })}
              </span>
            </button>
          </li>
        ))}
      </ul>
    </Dialog>
  )
}
