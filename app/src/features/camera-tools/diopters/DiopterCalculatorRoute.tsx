/*
 * Shows the page of the diopter calculator. The tool hook holds the setup; the fields change it,
 * and the results are worked out from the same setup, so the two sides need no link of their own.
 */
import { useTranslation } from '@/i18n'
import { ToolColumns, ToolPage, useToolSetup } from '../kit'
import { DiopterFields } from './DiopterFields'
import { DiopterResults } from './DiopterResults'
import { diopterTool } from './diopterSetup'

/**
 * Fixed English text, unlike the titles below, which go through the translation.
 */
const head = {
  name: 'Diopter Focus Calculator',
  path: '/tools/diopter-calculator',
  description:
    'Work out closest and farthest focus and the magnification of a cinema lens with up to four close-up diopters.',
  keywords: 'diopter calculator, close-up lens, closest focus, magnification, cinema lens, focus puller',
}

export default function DiopterCalculatorRoute() {
  const { t } = useTranslation()
  const { setup, change, makeLink } = useToolSetup(diopterTool)
  return (
    <ToolPage
      tour="diopter-calculator"
      title={t('diopterCalculator.title', 'Diopters')}
      documentTitle={t('diopterCalculator.documentTitle', 'Diopter Calculator')}
      head={head}
      makeLink={makeLink}
    >
      <ToolColumns result={<DiopterResults setup={setup} />}>
        <DiopterFields setup={setup} change={change} />
      </ToolColumns>
    </ToolPage>
  )
}
