/*
 * Shows the operator's full facts in the common frame of legal pages. It passes no sections, so
 * LegalPage leaves out the contents and shows only the title and these children.
 */
import { useTranslation } from '@/i18n'
import { SeoHead } from '@/shared/components'
import { LegalPage } from './LegalPage'
import { OperatorFacts } from './OperatorFacts'

export default function ImprintRoute() {
  const { t } = useTranslation()
  const title = t('legal.imprint.title', 'Imprint')
  return (
    <>
      <SeoHead
        title={title}
        description={t(
          'legal.imprint.description',
          'Who runs this installation of Kelvora, and how to reach them.',
        )}
      />
      <LegalPage title={title} sections={[]}>
        <OperatorFacts isWhole />
      </LegalPage>
    </>
  )
}
