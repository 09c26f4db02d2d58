import { ChevronDown, RotateCcw } from 'lucide-react'
import { Button, Menu, Tape } from '@/shared/components'
import { SettingsCard } from '@/shared/components/SettingsCard'
import { type CameraColor, cameraColor, cameraTapes } from '@/shared/utils/cameraColors'
import { chooseTape } from '../logic/cameraColorChoice'
import type { PreferenceProps } from './SettingsPreferences'
import './CameraColorsCard.css'

export function CameraColorsCard({ t, preferences, onPreferenceChange }: PreferenceProps) {
  const { cameraColors } = preferences
  const nameOf = ({ name, label }: CameraColor) =>
    name ? t(`common.tapeColors.${name}`, label) : t('settings.cameraColors.own', 'Own color')
  const colors = cameraTapes.map((_, index) => cameraColor(index, cameraColors))
  const isStandard = colors.every(({ color }, index) => color === cameraTapes[index]?.color)

  return (
    <SettingsCard
      id="camera-colors"
      title={t('settings.sections.cameraColors', 'Camera Colors')}
      text={t('settings.cameraColors.text', 'The tape of each camera, on every screen and in the PDF.')}
    >
      <ul className="camera-colors">
        {colors.map((current, index) => {
          const letter = String.fromCharCode(65 + index)
          const camera = t('ui.tape.camera', '{letter} Cam', { letter })
          return (
            <li key={letter}>
              <Menu
                align="start"
                trigger={
                  <button type="button">
                    <Tape camera={index} size="lg" decorative />
                    <span className="grow">
                      <b>{camera}</b>
                      <small className="clip">{nameOf(current)}</small>
                    </span>
                    <ChevronDown />
                  </button>
                }
                items={cameraTapes.map((tape) => ({
                  label: nameOf(tape),
                  mark: (
                    <span className="ui-tape" style={{ background: tape.color }} aria-hidden="true">
                      {letter}
                    </span>
                  ),
                  checked: tape.color === current.color,
                  closes: true,
                  onSelect: () => onPreferenceChange('cameraColors', chooseTape(cameraColors, index, tape)),
                }))}
              />
            </li>
          )
        })}
      </ul>
      {!isStandard && (
        <Button icon={RotateCcw} onClick={() => onPreferenceChange('cameraColors', {})}>
          {t('settings.cameraColors.reset', 'Original colors')}
        </Button>
      )}
    </SettingsCard>
  )
}
