/*
 * Offers two ways to one signature, which the parent holds and gets through `onChange`. Drawing
 * and uploading are left to `SignatureUpload`, while a typed name goes through `writeSignature`
 * and comes back as a picture. Switching between the ways changes only what is shown, so the
 * signature stays.
 */
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { Segmented, SignatureUpload, TextField } from '@/shared/components'
import { reportWarn } from '@/shared/services/logger'
import { writeSignature } from './writeSignature'

interface SignatureFieldProps {
  /**
   * Null means that there is no signature yet.
   */
  signature: string | null
  onChange: (signature: string | null) => void
}

/** A signature that is drawn, typed or taken from a picture. */
export function SignatureField({ signature, onChange }: SignatureFieldProps) {
  const { t } = useTranslation()
  const [way, setWay] = useState<'draw' | 'type'>('draw')
  // Lives here and not in the text field, which is unmounted while drawing, so the name is still
  // there on return.
  const [name, setName] = useState('')
  const write = async (text: string) => {
    setName(text)
    // A blank name takes the signature back instead of making an empty picture.
    if (!text.trim()) return onChange(null)
    try {
      onChange(await writeSignature(text.trim()))
    } catch (error) {
      // `onChange` isn't called in this case, so the parent keeps the signature it had.
      reportWarn({ message: 'A signature could not be written', error, source: 'SignatureField' })
    }
  }
  return (
    <>
      <Segmented
        label={t('pdfTools.sign-pdf.way', 'How you sign')}
        value={way}
        onChange={setWay}
        segments={[
          { value: 'draw', label: t('pdfTools.sign-pdf.draw', 'Draw') },
          { value: 'type', label: t('pdfTools.sign-pdf.type', 'Type') },
        ]}
      />
      {way === 'draw' ? (
        <SignatureUpload
          label={t('pdfTools.sign-pdf.signature', 'Signature')}
          signature={signature}
          onChangeSignature={onChange}
          countsStrokes
        />
      ) : (
        <TextField
          label={t('pdfTools.sign-pdf.yourName', 'Your name')}
          autoComplete="name"
          value={name}
          onChange={(text) => void write(text)}
        />
      )}
    </>
  )
}
