/*
 * Sets the logo and the color of the papers in the draft that the caller passes in. A chosen
 * picture first goes through prepareLogo: its result is put into the draft, and if there is none,
 * a message takes its place. Null in the draft means that nothing was chosen, for the logo as for
 * the color.
 */
import { ImageUp, Trash2 } from 'lucide-react'
import { useRef, useState } from 'react'
import { useTranslation } from '@/i18n'
import { Button, FileInput, InlineErrorMessage } from '@/shared/components'
import { ColorInput } from '@/shared/components/ColorInput'
import { SettingsCard, SettingsRow } from '@/shared/components/SettingsCard'
import type { IssuerForm } from '@/shared/hooks/documents/useIssuerForm'
import type { Draft } from '@/shared/hooks/forms/useDraft'
import { BRAND_NAVY } from '@/shared/utils/pdfColors'
import { prepareLogo } from './prepareLogo'

/**
 * Without a color of its own the draft holds null, and the input shows BRAND_NAVY in its place.
 * That navy isn't written to the draft by being shown, so the button back to the original appears
 * only after a color was picked.
 */
export function LookCard({ form: { values, set } }: { form: Draft<IssuerForm> }) {
  const { t } = useTranslation()
  // The visible button passes its click on to the file input through this ref, which opens the
  // file picker of the browser.
  const picker = useRef<HTMLInputElement>(null)
  // Kept outside the draft, as it is about a file that never became part of it. Empty means no
  // problem.
  const [problem, setProblem] = useState('')
  const logo = t('accounting.issuer.logo', 'Logo')
  const color = t('accounting.issuer.color', 'Color')
  const choose = async (file: File) => {
    const prepared = await prepareLogo(file)
    // Set after success too, so that a readable picture clears the message left by the one before.
    setProblem(
      prepared
        ? ''
        : t('ui.signature.unreadable', '{name} can’t be read here. Choose a PNG or JPEG.', {
            name: file.name,
          }),
    )
    // An unreadable file leaves the former logo where it is.
    if (prepared) set({ logo: prepared })
  }
  return (
    <SettingsCard title={t('accounting.issuer.look', 'Look')}>
      <SettingsRow title={logo}>
        {values.logo && <img className="logo" src={values.logo} alt={logo} />}
        <Button size="sm" icon={ImageUp} onClick={() => picker.current?.click()}>
          {t('ui.signature.upload', 'Upload picture')}
        </Button>
        {values.logo && (
          <Button size="sm" variant="quiet" icon={Trash2} onClick={() => set({ logo: null })}>
            {t('ui.signature.remove', 'Remove')}
          </Button>
        )}
        <FileInput ref={picker} label={logo} accept="image/*" onChoose={(file) => void choose(file)} />
      </SettingsRow>
      <InlineErrorMessage message={problem} />
      <SettingsRow title={color}>
        {values.accentColor && (
          <Button size="sm" variant="quiet" onClick={() => set({ accentColor: null })}>
            {t('settings.export.original', 'Original')}
          </Button>
        )}
        <ColorInput
          label={color}
          value={values.accentColor ?? BRAND_NAVY}
          onChange={(accentColor) => set({ accentColor })}
        />
      </SettingsRow>
    </SettingsCard>
  )
}
