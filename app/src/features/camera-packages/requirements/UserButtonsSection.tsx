/*
 * Lets the user assign functions to the numbered buttons of three devices. Each device has an
 * array in `userButtons` in which the position is the button number, so gaps must be stored while
 * blanks at the end are not. `trimmed` enforces this both when reading and when writing, and the
 * form adds one blank place after the last assigned button.
 */
import { memo } from 'react'
import { BUTTON_FUNCTIONS } from '@/data/projects'
import { useTranslation } from '@/i18n'
import type { UserButtons } from '@/types'
import { ChoiceSelect } from './controls/ChoiceSelect'
import { FormSection } from './controls/FormSection'
import type { PackageSectionProps } from './packageSection'
import './MonitoringSection.css'

/** Without the empty places at the end; those between keep the numbers of the buttons behind them. */
const trimmed = (buttons: readonly string[]) =>
  buttons.slice(0, buttons.findLastIndex((button) => button !== '') + 1)

/** What the numbered buttons do. One more is always offered. */
export const UserButtonsSection = memo(function UserButtonsSection({
  cameraPackage,
  set,
}: PackageSectionProps) {
  const { t } = useTranslation()
  const buttons: UserButtons = cameraPackage.userButtons ?? {}
  // The keys are the field names inside `userButtons` and become part of the path given to `set`,
  // so renaming one would lose sight of stored assignments.
  const groups = {
    camera: t('project.requirements.buttonsCamera', 'Camera'),
    onboardMonitor: t('project.requirements.buttonsOnboard', 'Onboard monitor'),
    viewfinder: t('project.requirements.buttonsViewfinder', 'Viewfinder'),
  }
  // `Object.keys` is typed as plain strings, hence the cast. The columns follow the order written
  // above.
  const ids = Object.keys(groups) as (keyof typeof groups)[]
  return (
    <FormSection
      name="userButtons"
      title={t('project.requirements.userButtons', 'User buttons')}
      summary={ids.map((id) => buttons[id]?.some(Boolean) && groups[id])}
    >
      <div className="req-columns">
        {ids.map((id) => {
          // `['', 'Zoom', '']` becomes `['', 'Zoom']` and shows three selects. Clearing the second
          // leaves only blanks, so `findLastIndex` gives -1 and an empty array is stored. The
          // blank is appended again before `with`, which throws for an index beyond the end.
          const assigned = trimmed(buttons[id] ?? [])
          return (
            <fieldset key={id}>
              <legend>
                <b>{groups[id]}</b>
              </legend>
              <ol>
                {[...assigned, ''].map((button, index) => (
                  // biome-ignore lint/suspicious/noArrayIndexKey: a button is its number
                  <li key={index}>
                    <span aria-hidden="true">{index + 1}</span>
                    <ChoiceSelect
                      aria-label={t('project.requirements.button', '{device}, button {number}', {
                        device: groups[id],
                        number: index + 1,
                      })}
                      options={BUTTON_FUNCTIONS}
                      textKey="project.requirements.buttons"
                      value={button}
                      onChange={(value) =>
                        set(`userButtons.${id}`, trimmed([...assigned, ''].with(index, value)))
                      }
                    />
                  </li>
                ))}
              </ol>
            </fieldset>
          )
        })}
      </div>
    </FormSection>
  )
})
