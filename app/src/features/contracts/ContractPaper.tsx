import { useEffect, useState } from 'react'
import { type ContractText, loadContractText } from '@/data/contracts'
import type { ClauseRun } from '@/data/contracts/clauses'
import type { SignableContract } from '@/data/contracts/services/signingLinks'
import type { Contract } from '@/data/records/contracts'
import { useTranslation } from '@/i18n'
import { formatDateTime } from '@/shared/utils/dates'
import './ContractPaper.css'

/** All that a paper shows. */
export type PrintedContract = SignableContract & Pick<Contract, 'signatureContractor'>

/** The contract to read, on any screen and aloud; its pages say the same. */
export function ContractPaper({ contract }: { contract: PrintedContract }) {
  const { t } = useTranslation()
  const [text, setText] = useState<ContractText | null>(null)
  const { formData, tariffId, language } = contract
  useEffect(() => {
    let isGone = false
    void loadContractText({ formData, tariffId, language }).then((loaded) => !isGone && setText(loaded))
    return () => {
      isGone = true
    }
  }, [formData, tariffId, language])
  return (
    <article className="contract-paper" lang={language} aria-label={t('contracts.preview', 'The contract')}>
      {text && (
        <>
          <div className="parties">
            {text.parties.map(({ caption, name, address, term, role }) => (
              <p key={role}>
                <small className="caps">{caption}</small>
                <b>
                  <Run run={name} />
                </b>
                <span>{address}</span>
                <small>{term}</small>
              </p>
            ))}
          </div>
          <dl>
            {text.facts.map(({ label, value }) => (
              <div key={label}>
                <dt className="caps">{label}</dt>
                <dd>
                  <Run run={value} />
                </dd>
              </div>
            ))}
          </dl>
          <ol>
            {text.clauses.map((clause) => (
              <li key={clause.title}>
                <h2>{clause.title}</h2>
                <div>
                  {clause.text.map((runs, place) => (
                    // biome-ignore lint/suspicious/noArrayIndexKey: paragraphs have no name but their place.
                    <p key={place}>
                      {runs.map((run, part) => (
                        // biome-ignore lint/suspicious/noArrayIndexKey: neither have their parts.
                        <Run key={part} run={run} />
                      ))}
                    </p>
                  ))}
                </div>
              </li>
            ))}
          </ol>
          <footer>
            {text.parties.map(({ role }, place) => {
              const side = place === 0 ? 'producer' : 'contractor'
              const signature = place === 0 ? contract.signatureProducer : contract.signatureContractor
              return (
                <div key={role}>
                  <small className="caps">{role}</small>
                  {signature && <img src={signature.image} alt={signature.name} />}
                  <b>{signature?.name || formData[side].name}</b>
                  {signature && <small>{formatDateTime(signature.signedAt)}</small>}
                </div>
              )
            })}
          </footer>
        </>
      )}
    </article>
  )
}

function Run({ run: { text, bold, isMissing } }: { run: ClauseRun }) {
  if (isMissing) return <em>{text}</em>
  return bold ? <b>{text}</b> : text
}
