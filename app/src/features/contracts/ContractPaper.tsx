import { useEffect, useState } from 'react'
import { type Clause, loadClauses } from '@/data/contracts'
import type { SignableContract } from '@/data/contracts/services/signingLinks'
import type { Contract } from '@/data/records/contracts'
import { useTranslation } from '@/i18n'
import { formatDateTime } from '@/shared/utils/dates'
import './ContractPaper.css'

/** All that a paper shows. */
export type PrintedContract = SignableContract & Pick<Contract, 'signatureContractor'>

/** The contract as it will be read. */
export function ContractPaper({
  contract,
  scrolls = false,
}: {
  contract: PrintedContract
  /** Beside a form it has a height of its own, so keys have to reach it. */
  scrolls?: boolean
}) {
  const { t } = useTranslation()
  const [clauses, setClauses] = useState<readonly Clause[]>([])
  const { formData, tariffId, language } = contract
  useEffect(() => {
    let isGone = false
    void loadClauses({ formData, tariffId, language }).then((loaded) => !isGone && setClauses(loaded))
    return () => {
      isGone = true
    }
  }, [formData, tariffId, language])
  return (
    <article
      className="contract-paper"
      lang={language}
      aria-label={t('contracts.preview', 'The contract')}
      tabIndex={scrolls ? 0 : undefined}
    >
      {clauses.map(({ title, text }, index) => (
        <section key={title}>
          <h2>
            {index + 1}. {title}
          </h2>
          {text.map((runs, place) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: paragraphs have no name but their place.
            <p key={place}>
              {runs.map((run, part) => {
                // biome-ignore lint/suspicious/noArrayIndexKey: neither have their parts.
                if (run.bold) return <b key={part}>{run.text}</b>
                // biome-ignore lint/suspicious/noArrayIndexKey: neither have their parts.
                return run.isMissing ? <em key={part}>{run.text}</em> : <span key={part}>{run.text}</span>
              })}
            </p>
          ))}
        </section>
      ))}
      <footer>
        {(['producer', 'contractor'] as const).map((side) => {
          const signature = contract[side === 'producer' ? 'signatureProducer' : 'signatureContractor']
          return (
            <div key={side}>
              {signature && <img src={signature.image} alt={signature.name} />}
              <b>{signature?.name || formData[side].name}</b>
              {signature && <small>{formatDateTime(signature.signedAt, language)}</small>}
            </div>
          )
        })}
      </footer>
    </article>
  )
}
