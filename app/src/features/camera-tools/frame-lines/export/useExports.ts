/*
 * Turns a setup into one of four files and saves it, keeping track of which kind is at work.
 * `save` is the way in: it sets the state, lets `make` build and store the file, and reports the
 * result as a toast. XML and SVG are built as text right here, whereas both PNGs are drawn in a
 * worker and can come back empty, which ends in `tooLarge` instead of an error.
 */
import { useState } from 'react'
import type { SensorMode } from '@/data/devices'
import {
  buildCameraXml,
  buildFrameLinesSvg,
  type LeaderPictures,
  outlinesOf,
  pictureSizeOf,
} from '@/data/framelines'
import { drawInWorker } from '@/data/framelines/services/drawInWorker'
import { saveCanvasPng, saveLeaderPng, saveSvgFile, saveXmlFile } from '@/data/framelines/services/saveFiles'
import { useTranslation } from '@/i18n'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { toSafeFileName } from '@/shared/utils/io/fileName'
import type { FrameLineSetup } from '../frameLineSetup'
import { useLeader } from '../leader/useLeader'

export type ExportKind = 'xml' | 'lines' | 'svg' | 'leader'

interface Sources {
  setup: FrameLineSetup
  mode: SensorMode
  pictures: LeaderPictures
  fileName: string
}

/** Makes and saves the files. `tooLarge` names the picture that this browser could not draw. */
export function useExports({ setup, mode, pictures, fileName }: Sources) {
  const leader = useLeader(setup, mode)
  const { t } = useTranslation()
  const [busy, setBusy] = useState<ExportKind | null>(null)
  const [tooLarge, setTooLarge] = useState<ExportKind | null>(null)
  // The leader's suffix is added to this name later, after it has been made fit for a file.
  const name = toSafeFileName(fileName)
  const picture = {
    sensorMode: mode,
    frameLines: setup.lines,
    lensSqueeze: setup.sq,
    centerMarker: setup.cm,
  }

  // `share` scales the drawing, so it matters for the two PNG kinds only.
  const draw = (kind: 'lines' | 'leader', share: number) =>
    drawInWorker((jobs) =>
      kind === 'leader'
        ? jobs.leaderToPng(leader, pictures, share)
        : jobs.linesToPng(
            {
              size: pictureSizeOf(mode),
              outlines: outlinesOf(mode, setup.lines, setup.sq),
              centerMarker: setup.cm,
            },
            share,
          ),
    )

  // Resolves to true when the file was saved. False means that it was not, without an exception
  // having been thrown.
  const make = async (kind: ExportKind, share: number): Promise<boolean> => {
    if (kind === 'xml') return saveXmlFile(buildCameraXml({ ...picture, camera: setup.cam }), name)
    if (kind === 'svg') return saveSvgFile(buildFrameLinesSvg(picture), name)
    const png = await draw(kind, share)
    // An empty result is no exception: it is remembered by kind, so that the panel can offer a
    // smaller size in the matching row.
    if (!png) setTooLarge(kind)
    if (!png) return false
    // The leader needs a name of its own: both pictures go into one folder.
    return kind === 'leader' ? saveLeaderPng(png, `${name}_Leader`) : saveCanvasPng(png, name)
  }

  /** Saves a picture at this `share` of its full width and height. */
  const save = async (kind: ExportKind, share = 1) => {
    // A second export is ignored while one is shown as running.
    if (busy) return
    setBusy(kind)
    // Cleared before each attempt, so the message of an earlier one goes away even when the next
    // try is at half size.
    setTooLarge(null)
    try {
      // A false result passes without any toast; a picture that is too large has its message in
      // the panel.
      if (await make(kind, share))
        showToast({ type: 'success', message: t('frameLineComposer.saved', 'File saved') })
    } catch (error) {
      reportError({ message: 'The frame lines were not saved', error, source: 'useExports' })
      showToast({
        type: 'error',
        code: 'FILE_NOT_SAVED',
        message: t('frameLineComposer.notSaved', 'The file was not saved. Try again.'),
      })
    } finally {
      // Runs after success, refusal and failure alike; otherwise one failed export would block the
      // following ones.
      setBusy(null)
    }
  }
  return { busy, tooLarge, save }
}
