import type { Contract } from '@/data/records/contracts'
import { useTranslation } from '@/i18n'
import { InlineErrorMessage, PdfPages } from '@/shared/components'
import { Spinner } from '@/shared/components/Spinner'
import { usePaperPreview } from '@/shared/hooks/documents/usePaperPreview'
import { collectContract } from './useContractPdf'

/** The pages as they will be printed and signed, beside the form that writes them. */
export function ContractPages({ contract }: { contract: Contract }) {
  const { t } = useTranslation()
  const { pdfDocument, hasFailed } = usePaperPreview('contract', contract, contract.language, () =>
    collectContract(contract),
  )
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls by itself, so keys have to reach it
    <section className="contract-pages" tabIndex={0} aria-label={t('contracts.preview', 'The contract')}>
      {hasFailed && (
        <InlineErrorMessage
          message={t('contracts.previewFailed', 'The pages could not be drawn. The text is saved.')}
        />
      )}
      {pdfDocument ? <PdfPages pdfDocument={pdfDocument} /> : !hasFailed && <Spinner />}
    </section>
  )
}
