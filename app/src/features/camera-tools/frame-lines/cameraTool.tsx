/*
 * Describes the frame line tool as one entry among the camera tools: a path, a position in the
 * order, a drawn picture and a hook for the card's texts. The hook looks up the last setup, so the
 * card can name the line in use instead of describing the tool.
 */
import { lineLabel } from '@/data/framelines'
import { useTranslation } from '@/i18n'
import { type CameraTool, lastSetupOf } from '../kit'
import { frameLineTool } from './frameLineSetup'

function useCard() {
  const { t } = useTranslation()
  const last = lastSetupOf(frameLineTool)
  // Takes the first enabled line in list order; without a setup or an enabled line the card shows
  // the general text.
  const line = last?.lines.find(({ enabled }) => enabled)
  return {
    name: t('frameLineComposer.title', 'Frame Lines'),
    detail:
      last && line
        ? t('frameLineComposer.lineIn', '{line} in {mode}', { line: lineLabel(line), mode: last.sm })
        : t('frameLineComposer.what', 'Lines for camera and monitor, and a leader'),
  }
}

function Picture() {
  return (
    <>
      <path className="tint" d="M72 10h176v112H72z" />
      <path className="line" d="M72 10h176v112H72zM153 64h14M160 57v14" />
      <path className="ink" d="M84 32h152v64H84z" />
      <path className="now" strokeDasharray="5 4" d="M96 24h128v80H96z" />
    </>
  )
}

export const cameraTool: CameraTool = { path: '/tools/frame-line-composer', order: 20, Picture, useCard }
