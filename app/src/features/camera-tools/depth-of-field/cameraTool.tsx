/*
 * Supplies the card of this tool: its path, its place in the order, a drawing, and a hook for the
 * texts. With a last setup the card shows that setup and its sharp depth, otherwise a general
 * description.
 */
import { calculateDof } from '@/data/camera-optics'
import { useTranslation } from '@/i18n'
import { type CameraTool, lastSetupOf, useLengths } from '../kit'
import { dofTool } from './dofSetup'
import { useDofTexts } from './useDofTexts'

function useCard() {
  const { t } = useTranslation()
  const { text } = useLengths()
  const texts = useDofTexts()
  const last = lastSetupOf(dofTool)
  // Without a last setup there is nothing to calculate, and a focus too close for the lens gives
  // no depth to show either: the card then has no result.
  const result = last && calculateDof(last)
  return {
    name: t('navigation.pages.dofSimulator', 'Depth of Field'),
    detail: last ? texts.setup(last) : t('dof.what', 'How much is sharp, and what the camera sees'),
    result: result && !result.isTooClose ? text(result.exact.total) : undefined,
  }
}

/**
 * A fixed drawing that doesn't follow the setup: the person at 168 stands within the sharp band
 * from 158 to 180, the faint background at 268 outside it.
 */
function Picture() {
  return (
    <>
      <path className="tint" d="M64 62L312 8V112z" />
      <path className="now-area" d="M158 22h22v88h-22z" />
      <path className="solid" d="M22 50h30v22H22zM52 54h12v14H52z" />
      <path className="line" d="M8 110h304M36 72L22 110M36 72L50 110" />
      <circle className="solid" cx="168" cy="48" r="8" />
      <path className="solid" d="M156 110V74q0-12 12-12t12 12v36z" />
      <path className="now" d="M168 14v96" />
      <path className="faint" d="M268 30h10v80h-10z" />
    </>
  )
}

export const cameraTool: CameraTool = { path: '/tools/dof-simulator', order: 10, Picture, useCard }
