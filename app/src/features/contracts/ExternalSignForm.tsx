import { type FormEvent, useState } from 'react'
import { Link } from 'react-router'
import { askCollab } from '@/core/collab/askCollab'
import { type LinkSecrets, submitExternalSignature } from '@/data/contracts/services/externalSigning'
import type { SignableContract } from '@/data/contracts/services/signingLinks'
import type { ContractSignature } from '@/data/records/contracts'
import { useTranslation } from '@/i18n'
import {
  Button,
  Checkbox,
  InlineErrorMessage,
  OnlineOnlyTooltip,
  SignatureUpload,
  TextField,
} from '@/shared/components'
import { momentForCustomer } from '@/shared/utils/paperDates'
import { contractRefusal } from './contractRefusal'
import './ExternalSignForm.css'

/** Refusals that the signer can mend; after all others the link is of no more use. */
const mendable = [400, 403, 413, 429]

interface ExternalSignFormProps {
  token: string
  contract: SignableContract
  expiresAt: string
  secrets: LinkSecrets
  onSigned: (signature: ContractSignature) => void
  onEnded: (code: string) => void
}

export function ExternalSignForm({
  token,
  contract,
  expiresAt,
  secrets,
  onSigned,
  onEnded,
}: ExternalSignFormProps) {
  const { t, locale } = useTranslation()
  const { producer, contractor } = contract.formData
  const [signer, setSigner] = useState({
    name: contractor.name,
    street: contractor.street,
    zip: secrets.postalCode,
    city: contractor.city,
    country: contractor.country,
    confirmEmail: '',
  })
  const [signature, setSignature] = useState<string | null>(null)
  const [acceptedTerms, setAcceptedTerms] = useState(false)
  const [problem, setProblem] = useState('')
  const [isBusy, setIsBusy] = useState(false)
  const field = (name: keyof typeof signer, label: string, autoComplete: string) => (
    <TextField
      label={label}
      value={signer[name]}
      onChange={(value) => setSigner({ ...signer, [name]: value })}
      autoComplete={autoComplete}
    />
  )
  const isReady = signature && acceptedTerms && signer.name.trim() && signer.confirmEmail.trim()
  const sign = async (event: FormEvent) => {
    event.preventDefault()
    if (!isReady || isBusy) return
    setIsBusy(true)
    setProblem('')
    try {
      const answer = await askCollab((client) =>
        submitExternalSignature(client, {
          ...signer,
          token,
          signature,
          acceptedTerms,
          password: secrets.password,
        }),
      )
      if (answer.signature) return onSigned(answer.signature)
      const { code = '', httpStatus = 500 } = answer
      if (httpStatus < 500 && !mendable.includes(httpStatus)) return onEnded(code)
      const { title, description } = contractRefusal(code, t)
      setProblem(`${title}. ${description}`)
    } catch {
      setProblem(
        t('contracts.link.notSent', 'The signature was not sent. Check your connection, then try again.'),
      )
    }
    setIsBusy(false)
  }
  return (
    <form className="sign-form ui-card" onSubmit={(event) => void sign(event)}>
      <h2>{t('contracts.link.sign', 'Your signature')}</h2>
      {field('name', t('contracts.name', 'Name'), 'name')}
      {field('street', t('contracts.street', 'Street'), 'street-address')}
      <div className="pair">
        {contractor.zip ? (
          <TextField
            label={t('contracts.zip', 'Postal code')}
            value={signer.zip}
            onChange={() => {}}
            disabled
          />
        ) : (
          field('zip', t('contracts.zip', 'Postal code'), 'postal-code')
        )}
        {field('city', t('contracts.city', 'City'), 'address-level2')}
      </div>
      {field('country', t('contracts.country', 'Country'), 'country-name')}
      <TextField
        type="email"
        label={t('contracts.link.email', 'Email address at which you got the link')}
        value={signer.confirmEmail}
        onChange={(confirmEmail) => setSigner({ ...signer, confirmEmail })}
        autoComplete="email"
      />
      <SignatureUpload
        label={t('contracts.sign.signature', 'Signature')}
        signature={signature}
        onChangeSignature={setSignature}
        countsStrokes
      />
      <Checkbox checked={acceptedTerms} onChange={setAcceptedTerms}>
        {t('contracts.link.accept', 'I have read the contract and agree to it.')}
      </Checkbox>
      <InlineErrorMessage message={problem} />
      <OnlineOnlyTooltip t={t}>
        <Button
          variant="primary"
          type="submit"
          busy={isBusy}
          disabledReason={
            isReady
              ? undefined
              : t('contracts.link.needs', 'Name, email address, signature and agreement are needed.')
          }
        >
          {t('contracts.link.submit', 'Sign contract')}
        </Button>
      </OnlineOnlyTooltip>
      <p className="muted">
        {t('contracts.link.until', 'You can sign until {date}.', {
          date: momentForCustomer(expiresAt, locale),
        })}{' '}
        {t(
          'contracts.link.privacy',
          '{name} gets your name, address and signature, to conclude this contract (Art. 6(1)(b) GDPR), and keeps them with it for as long as the law asks.',
          { name: producer.company || producer.name },
        )}{' '}
        <Link to="/privacy-policy" target="_blank">
          {t('navigation.pages.privacyPolicy', 'Privacy Policy')}
        </Link>
      </p>
    </form>
  )
}
