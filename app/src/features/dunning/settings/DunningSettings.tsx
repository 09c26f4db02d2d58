/*
 * Puts together the dunning settings of the active company: base rates, stages, flat fee and the
 * dialog for a stage's mail. One model is made here and handed to the cards, so they share the
 * same config and the same open stage. Edits run from a card through the model to onChange, which
 * patches the company's profile; the profile read here then feeds the model again.
 */
import { useCallback } from 'react'
import { patchProfile, useCompanies, useIssuer, useResolvedAccountingProfile } from '@/core/companies'
import type { ProfileFinancials } from '@/data/companies'
import { knowsLateInterest } from '@/data/dunning'
import { useTranslation } from '@/i18n'
import { ToggleSwitch } from '@/shared/components'
import { SettingsCard } from '@/shared/components/SettingsCard'
import { BaseRateCard } from './BaseRateCard'
import { StagesCard } from './StagesCard'
import { TemplateDialog } from './TemplateDialog'
import { useDunningSettingsModel } from './useDunningSettingsModel'

/** When reminders go out, and what they cost. */
export default function DunningSettings() {
  const { activeCompanyId } = useCompanies()
  // The key mounts the cards anew when the company changes, so a half-typed rate or an open mail
  // dialog does not carry over to another company.
  return <Cards key={activeCompanyId} companyId={activeCompanyId} />
}

function Cards({ companyId }: { companyId: string | null }) {
  const { t } = useTranslation()
  const values = useResolvedAccountingProfile()?.preferences.financials
  // The patch names the company these cards were mounted for. The callback stays the same between
  // renders, because the model's own callbacks depend on it.
  const onChange = useCallback(
    (financials: Partial<ProfileFinancials>) => patchProfile({ financials }, companyId),
    [companyId],
  )
  const model = useDunningSettingsModel({ values, onChange })
  const { countryCode } = useIssuer()
  // The index is null while no dialog is open. Stage 0 is a valid one, so it has to be compared
  // with null and not tested for truth.
  const { config, editingStageIndex, toggleVerzugspauschale } = model
  return (
    <>
      <BaseRateCard model={model} />
      <StagesCard model={model} />
      {knowsLateInterest(countryCode) && (
        <SettingsCard>
          <div className="settings-row">
            <ToggleSwitch
              label={
                <>
                  {t('dunning.settings.flatFee', 'Flat fee of 40.00 € for businesses')}
                  <small className="muted">
                    {t(
                      'dunning.settings.flatFeeText',
                      'Once for each invoice in euros. Private persons never pay it.',
                    )}
                  </small>
                </>
              }
              aria-label={t('dunning.settings.flatFee', 'Flat fee of 40.00 € for businesses')}
              checked={config.hasFlatFee}
              onChange={() => toggleVerzugspauschale(!config.hasFlatFee)}
            />
          </div>
        </SettingsCard>
      )}
      {editingStageIndex !== null && (
        <TemplateDialog key={editingStageIndex} model={model} stageIndex={editingStageIndex} />
      )}
    </>
  )
}
