/*
 * Offers the ready-made layouts as a row of buttons, each with its description as a tooltip. A
 * click only reports the id of the preset; the owner applies it to the layout.
 */
import { useTranslation } from '@/i18n'
import { Button, Tooltip } from '@/shared/components'
import { layoutPresets } from './presets'

/** Whole layouts to begin with. */
export function LayoutPresetPicker({ onApplyPreset }: { onApplyPreset: (id: string) => void }) {
  const { t, locale } = useTranslation()
  // Any locale but en gets the German text, or the English one where a preset has no German.
  const pick = ({ de, en }: { de?: string; en: string }) => (locale === 'en' ? en : (de ?? en))
  return (
    <section className="grid gap-2">
      <h2>{t('layoutDesigner.presets.heading', 'Start from a preset')}</h2>
      <p className="muted">
        {t('layoutDesigner.presets.hint', 'Pick a professional look, then fine-tune the sections below.')}
      </p>
      <div className="flex flex-wrap gap-2">
        {layoutPresets.map(({ id, label, description }) => (
          <Tooltip key={id} content={pick(description)}>
            <Button size="sm" onClick={() => onApplyPreset(id)}>
              {pick(label)}
            </Button>
          </Tooltip>
        ))}
      </div>
    </section>
  )
}
