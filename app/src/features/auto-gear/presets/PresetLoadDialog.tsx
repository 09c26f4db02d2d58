import type { AutoGearPreset } from '@/data/auto-gear/services/presetStore'
import { useTranslation } from '@/i18n'
import { Button, Dialog } from '@/shared/components'

interface PresetLoadDialogProps {
  preset: AutoGearPreset
  onLoad: (mode: 'replace' | 'append') => void
  onClose: () => void
}

/** Asks whether a preset takes the place of the rules or joins them. */
export function PresetLoadDialog({ preset, onLoad, onClose }: PresetLoadDialogProps) {
  const { t, tPlural } = useTranslation()
  const count = preset.rules.length
  return (
    <Dialog
      isOpen
      onClose={onClose}
      width={480}
      title={t('autoGear.presets.load', 'Load {name}', { name: preset.name })}
      description={tPlural('autoGear.presets.holds', count, {
        one: 'The preset holds 1 rule.',
        other: 'The preset holds {count} rules.',
      })}
      actions={
        <>
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          <Button disabled={!count} onClick={() => onLoad('append')}>
            {t('autoGear.presets.append', 'Add to my rules')}
          </Button>
          <Button variant="primary" disabled={!count} onClick={() => onLoad('replace')}>
            {t('autoGear.rules.replace', 'Replace rules')}
          </Button>
        </>
      }
    >
      {null}
    </Dialog>
  )
}
