/*
 * Loads, replaces and removes the two pictures of the leader, holding them as bitmaps for drawing
 * and as files on the device for the next visit. On mount both files are read independently, so
 * one that fails doesn't hold up the other. A newly chosen picture is shrunk, decoded, shown and
 * only then written.
 */
import { useEffect, useMemo, useState } from 'react'
import { useTranslation } from '@/i18n'
import { reportWarn } from '@/shared/services/logger'
import { deletePrivateFile, readStoredFile, writePrivateFile } from '@/shared/services/privateFiles'
import type { LeaderOptions } from '../frameLineSetup'
import { shrinkPicture } from './shrinkPicture'

export type PictureName = 'logo' | 'background'
type Pictures = Partial<Record<PictureName, ImageBitmap>>

/** Pictures of a leader stay on this device: links carry none. */
const pathOf = (name: PictureName) => `frame-lines/${name}`
/**
 * Longest edge in pixels after shrinking. An SVG is scaled to exactly this edge, so a logo of 300
 * by 150 becomes 1500 by 750.
 */
const maxEdges: Record<PictureName, number> = { logo: 1500, background: 4096 }

/** The pictures that are not switched off. */
export const shownPictures = (pictures: Pictures, { off }: LeaderOptions): Pictures =>
  Object.fromEntries(Object.entries(pictures).filter(([name]) => !off.includes(name as PictureName)))

/** Logo and background of the leader. */
export function useLeaderPictures() {
  const { t } = useTranslation()
  const [pictures, setPictures] = useState<Pictures>({})
  const [busy, setBusy] = useState<PictureName | null>(null)
  const [problem, setProblem] = useState<{ name: PictureName; text: string } | null>(null)

  useEffect(() => {
    // Reading may finish after the component is gone; the flag then keeps the result out of the
    // state.
    let isOpen = true
    for (const name of ['logo', 'background'] as const) {
      readStoredFile(pathOf(name))
        .then((file) => file && createImageBitmap(file))
        .then((picture) => {
          // `before` is spread last, so a picture chosen while the stored one was still loading
          // wins over it.
          if (picture && isOpen) setPictures((before) => ({ [name]: picture, ...before }))
        })
        // A leader is complete without its picture.
        .catch((error: unknown) =>
          reportWarn({
            message: `The ${name} of the leader was not read`,
            error,
            source: 'useLeaderPictures',
          }),
        )
    }
    return () => {
      isOpen = false
    }
  }, [])

  // The returned object stays the same until state or language changes, which lets memoized users
  // skip renders.
  return useMemo(
    () => ({
      pictures,
      busy,
      problem,
      choose: async (name: PictureName, file: Blob) => {
        setBusy(name)
        setProblem(null)
        try {
          // Only the logo asks to keep its transparency; a background may become a JPEG.
          const small = await shrinkPicture(file, maxEdges[name], { keepsTransparency: name === 'logo' })
          // Decoding comes before any change to state or storage, so an unreadable file leaves the
          // former picture in place.
          const picture = await createImageBitmap(small)
          setPictures((before) => ({ ...before, [name]: picture }))
          // A failed write has its own catch: the picture stays on the leader for now, and the
          // message says only that it won't be kept. Without it the outer catch would call a good
          // picture unreadable.
          await writePrivateFile(pathOf(name), small).catch(() =>
            setProblem({
              name,
              text: t(
                'frameLineComposer.pictureNotKept',
                'This device has no room to keep it for the next time',
              ),
            }),
          )
        } catch {
          setProblem({
            name,
            text: t('frameLineComposer.noPicture', 'This file is no picture that can be read'),
          })
        } finally {
          setBusy(null)
        }
      },
      remove: (name: PictureName) => {
        setProblem(null)
        // The picture leaves the leader at once, without waiting for the file. If deleting fails,
        // that is only logged.
        setPictures(({ [name]: _removed, ...rest }) => rest)
        void deletePrivateFile(pathOf(name)).catch((error: unknown) =>
          reportWarn({ message: `The ${name} of the leader stayed`, error, source: 'useLeaderPictures' }),
        )
      },
    }),
    [pictures, busy, problem, t],
  )
}
