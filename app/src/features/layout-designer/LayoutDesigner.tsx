/*
 * Holds the choices above the editor: which kind of paper is edited and in which language it is
 * previewed. Both live in local state and go down to the editor as props. The editor is keyed by
 * the kind, so another kind mounts a new editor with nothing selected, while another language only
 * re-renders the same one.
 */
import { useState } from 'react'
import { patchProfile, useAccountingProfile } from '@/core/companies'
import { type DocKind, docKinds } from '@/data/pdf-templates'
import { useTranslation } from '@/i18n'
import { PageHeader, Select, ToggleSwitch } from '@/shared/components'
import { LanguageChoice } from '@/shared/components/LanguageChoice'
import { docKindLabels } from './blockLabels'
import { LayoutEditor } from './LayoutEditor'
import './LayoutDesigner.css'

/** How the papers of the business look, one kind at a time. */
export default function LayoutDesigner() {
  const { t, locale } = useTranslation()
  const [docKind, setDocKind] = useState<DocKind>('invoice')
  // The locale only gives the starting value; a later change of locale leaves the choice alone.
  // Any locale other than en starts in German.
  const [language, setLanguage] = useState<'de' | 'en'>(locale === 'en' ? 'en' : 'de')
  const labels = docKindLabels(t)
  // Comparing with true makes a missing profile or an unset preference count as off.
  const isUsed = useAccountingProfile().userProfile?.useCustomPdfLayouts === true
  return (
    <div className="layout-designer">
      <PageHeader tour="document-layouts" title={t('layoutDesigner.title', 'Document Layouts')} />
      <div className="choices">
        <Select
          aria-label={t('layoutDesigner.kind', 'Kind of document')}
          value={docKind}
          onChange={setDocKind}
          options={docKinds.map((kind) => ({ value: kind, label: labels[kind] }))}
        />
        <LanguageChoice
          label={t('layoutDesigner.language', 'Language of the preview')}
          value={language}
          onChange={setLanguage}
        />
        <ToggleSwitch
          label={t('layoutDesigner.useOwn', 'Use my custom layouts for generated PDFs')}
          checked={isUsed}
          onChange={() => patchProfile({ preferences: { useCustomPdfLayouts: !isUsed } })}
        />
      </div>
      <LayoutEditor key={docKind} docKind={docKind} language={language} />
    </div>
  )
}
