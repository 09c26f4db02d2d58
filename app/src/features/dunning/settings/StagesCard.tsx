/*
 * Lists the stages of the ladder with their name, day, fee, optional mark and a button for their
 * mail. It keeps no state: each change goes at once to the model by the stage's index, and the new
 * values come back through the config. That index also finds the warning and the template, so the
 * order of the stages must not be changed here.
 */
import { Mail, MailPlus } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { Checkbox, IconButton, TextField } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { SettingsCard } from '@/shared/components/SettingsCard'
import { formatQuantity } from '@/shared/utils/quantity'
import type { DunningSettingsModel } from './useDunningSettingsModel'
import './StagesCard.css'

/** The four letters, from the friendly one to the last. */
export function StagesCard({ model }: { model: DunningSettingsModel }) {
  const { t } = useTranslation()
  const { config, warnings, changeStageField, hasTemplate, openTemplate } = model
  return (
    <SettingsCard
      title={t('dunning.settings.stages', 'Stages')}
      text={t(
        'dunning.settings.stagesText',
        'Nothing is sent by itself. An optional stage is passed over once the next one is due as well.',
      )}
    >
      {config.stages.map(({ name, daysAfterDue, fee, isOptional }, index) => {
        // Serves as the button's label, which depends on whether the stage has a mail with text in
        // it. A template that was saved empty counts as none.
        const template = hasTemplate(index)
          ? t('dunning.settings.editTemplate', 'Edit the mail for {stage}', { stage: name })
          : t('dunning.settings.writeTemplate', 'Write an own mail for {stage}', { stage: name })
        // Numbers are tidied before they reach the model. Days are rounded and kept at 0 or more,
        // so 7.6 becomes 8 and -3 becomes 0; fees keep their cents but can't go below 0. An
        // emptied field is passed on as null, not as 0, because the model tells the two apart:
        // without a day, the stage's whole fee entry is left out.
        return (
          // biome-ignore lint/suspicious/noArrayIndexKey: a stage is its place on the ladder
          <div key={index} className="dunning-stage">
            <TextField
              label={t('dunning.settings.name', 'Name')}
              value={name}
              onChange={(text) => changeStageField(index, 'name', text)}
            />
            <AmountField
              label={t('dunning.settings.days', 'Days after due')}
              value={daysAfterDue}
              format={formatQuantity}
              onChange={(days) =>
                changeStageField(index, 'daysAfterDue', days === null ? null : Math.max(0, Math.round(days)))
              }
            />
            <AmountField
              label={t('dunning.settings.fee', 'Fee €')}
              value={fee}
              onChange={(amount) =>
                changeStageField(index, 'fee', amount === null ? null : Math.max(0, amount))
              }
            />
            <Checkbox
              checked={isOptional}
              onChange={(isChecked) => changeStageField(index, 'isOptional', isChecked)}
            >
              {t('dunning.settings.optional', 'Optional')}
            </Checkbox>
            <IconButton
              icon={hasTemplate(index) ? Mail : MailPlus}
              label={template}
              pressed={hasTemplate(index)}
              onClick={() => openTemplate(index)}
            />
            {warnings[index] && <p className="warning">{warnings[index]}</p>}
          </div>
        )
      })}
    </SettingsCard>
  )
}
