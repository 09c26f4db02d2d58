/*
 * Describes the film length calculator as a camera tool, with its path, order, picture and card
 * hook. The hook feeds the last setup to lengthOf and shows footage, film and running time.
 */
import { runningTime } from '@/data/camera-optics'
import { useTranslation } from '@/i18n'
import { type CameraTool, lastSetupOf } from '../kit'
import { filmTool, lengthOf } from './filmSetup'
import { useFilmTexts } from './useFilmTexts'

function useCard() {
  const { t } = useTranslation()
  const { filmNames, footage } = useFilmTexts()
  const name = t('filmLength.title', 'Film Length')
  const last = lastSetupOf(filmTool)
  const length = last && lengthOf(last)
  // Reached without a last setup, and also when its frame rate or value is empty; either way the
  // card falls back to the introduction.
  if (!length) return { name, detail: t('filmLength.what', 'How long film stock runs') }
  // footage takes millimetres, so the meters are multiplied first: 30 m goes in as 30,000.
  return {
    name,
    detail: `${footage(length.meters * 1000)}, ${filmNames[last.film]}`,
    result: runningTime(length.seconds),
  }
}

function Picture() {
  return (
    <>
      <circle className="faint" cx="128" cy="66" r="54" />
      <circle className="solid" cx="128" cy="66" r="40" />
      <circle className="paper" cx="128" cy="66" r="15" />
      <circle className="line" cx="128" cy="66" r="15" />
      <path className="ink" d="M128 120h176" />
      <path
        className="line"
        d="M176 108h14v8h-14zM198 108h14v8h-14zM220 108h14v8h-14zM242 108h14v8h-14zM264 108h14v8h-14zM286 108h14v8h-14z"
      />
      <path className="now" d="M128 66V12" />
    </>
  )
}

export const cameraTool: CameraTool = { path: '/tools/film-length-calculator', order: 50, Picture, useCard }
