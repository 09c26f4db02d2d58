/*
 * Saves picked files as frames and reports failures in a toast. `read` saves and returns the
 * frames; `addTo` builds on it and appends them to a shot. Both share the counter behind `isBusy`.
 */
import { useState } from 'react'
import { findShot, saveFrames, updateShot } from '@/core/preproduction'
import type { MediaAsset } from '@/data/records/shots'
import { useTranslation } from '@/i18n'
import { useFileFailure } from '@/shared/hooks/storage/useFileFailure'
import { showToast } from '@/shared/services/showToast'

/** Takes pictures in as frames, and tells which can't be read. */
export function useFrames() {
  const { t, tPlural } = useTranslation()
  const explain = useFileFailure()
  // A count, not a flag: of two reads at once, the first to end leaves 1, and `isBusy` stays true.
  const [running, setRunning] = useState(0)

  const read = async (files: readonly File[]): Promise<MediaAsset[]> => {
    if (!files.length) return []
    setRunning((count) => count + 1)
    const { frames, failed } = await saveFrames(files)
    setRunning((count) => count - 1)
    if (failed) {
      showToast({
        type: 'error',
        message: explain(
          tPlural('preproduction.frames.failed', failed, {
            one: 'A picture was not saved. Try another file, or free some space.',
            other: '{count} pictures were not saved. Try other files, or free some space.',
          }),
        ),
      })
    }
    return frames
  }

  const addTo = async (projectId: string, shotId: string, files: readonly File[]) => {
    const frames = await read(files)
    // Looked up only after saving, which takes time: the shot may be gone by then, or have got
    // other frames that must be kept.
    const shot = findShot(projectId, shotId)
    if (shot && frames.length) {
      updateShot(
        shotId,
        { media_assets: [...(shot.media_assets ?? []), ...frames] },
        { description: t('preproduction.frames.addShort', 'Add storyboard frame') },
      )
    }
  }
  return { isBusy: running > 0, read, addTo }
}
