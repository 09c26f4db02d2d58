import { noProject } from '@/data/damage-reports'
import { useTranslation } from '@/i18n'
import { Button, Combobox, Dialog } from '@/shared/components'
import type { DamagePlace, useDamagePlaces } from './useDamagePlaces'

interface AboutDialogProps {
  places: ReturnType<typeof useDamagePlaces>
  onChoose: (place: DamagePlace) => void
  onClose: () => void
}

/** Asks where the damage happened: on a project, while somebody had rented the gear, or at neither. */
export function AboutDialog({ places, onChoose, onClose }: AboutDialogProps) {
  const { t } = useTranslation()
  const choose = (chosen: string | null) => {
    const known = places.find(({ value }) => value === chosen)
    if (known) onChoose(known.place)
  }
  return (
    <Dialog
      isOpen
      title={t('damageReports.new', 'New damage report')}
      onClose={onClose}
      actions={
        <>
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          <Button onClick={() => onChoose(['project', noProject])}>
            {t('damageReports.aboutNeither', 'Continue without one')}
          </Button>
        </>
      }
    >
      <Combobox
        label={t('damageReports.about', 'Project or sub-rental')}
        hint={t('damageReports.aboutHint', 'Where the gear was when it happened')}
        value={null}
        options={places}
        onChange={choose}
      />
    </Dialog>
  )
}
