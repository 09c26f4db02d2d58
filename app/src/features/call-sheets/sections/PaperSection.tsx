/*
 * Shows a switch for each listed block of the printed sheet, followed by two switches for the
 * sheet as a whole. The block switches read their state through isSectionOn and store it under
 * enabledSections. The other two flip a flag directly on the sheet. Every change goes through
 * editSheet as a function of the current sheet, so other fields and other blocks are carried over.
 */
import { isSectionOn, type SheetSection } from '@/data/call-sheets'
import { useTranslation } from '@/i18n'
import { ToggleSwitch } from '@/shared/components'
import type { SectionProps } from './sectionProps'
import './PaperSection.css'

/** Which blocks are printed. */
export function PaperSection({ sheet, editSheet }: SectionProps) {
  const { t } = useTranslation()
  // The order here is the order of the switches. The type rejects a name that is no SheetSection,
  // but it does not notice one that is left out, so a new block needs its line here to get a
  // switch.
  const blocks: [SheetSection, string][] = [
    ['weather', t('callSheet.blocks.weather', 'Weather and sun')],
    ['sketch', t('callSheet.blocks.sketch', 'Sketch of the place')],
    ['keyContacts', t('callSheet.blocks.keyContacts', 'Key contacts')],
    ['scenes', t('callSheet.blocks.scenes', 'Scenes')],
    ['cast', t('callSheet.blocks.cast', 'Cast')],
    ['departmentCallTimes', t('callSheet.blocks.departmentCallTimes', 'Department call times')],
    ['extras', t('callSheet.blocks.extras', 'Background')],
    ['crew', t('callSheet.blocks.crew', 'Crew')],
    ['driveSchedule', t('callSheet.blocks.driveSchedule', 'Drives')],
    ['techSpecs', t('callSheet.blocks.techSpecs', 'Technical specs')],
    ['hotelCatering', t('callSheet.blocks.hotelCatering', 'Hotel and catering')],
    ['dietary', t('callSheet.blocks.dietary', 'Diets and allergies')],
    ['equipment', t('callSheet.blocks.equipment', 'Weight and power of the gear')],
    ['dayGear', t('callSheet.blocks.dayGear', 'Gear for this day only')],
    ['notes', t('callSheet.blocks.notes', 'Notes')],
    ['safety', t('callSheet.blocks.safety', 'Safety assessment')],
    ['nextDays', t('callSheet.blocks.nextDays', 'Next shooting days')],
  ]
  return (
    <div className="sheet-blocks">
      {blocks.map(([block, label]) => {
        // The effective state is asked for, because a block may have no entry yet. The switch then
        // stores the opposite of what is shown. Were the missing entry negated instead, a block
        // that is on without an entry would get true, and the first click would change nothing.
        const isOn = isSectionOn(sheet, block)
        return (
          <ToggleSwitch
            key={block}
            label={label}
            checked={isOn}
            onChange={() =>
              editSheet((current) => ({
                ...current,
                enabledSections: { ...current.enabledSections, [block]: !isOn },
              }))
            }
          />
        )
      })}
      <ToggleSwitch
        label={t('callSheet.blocks.preliminary', 'Mark the sheet as preliminary')}
        checked={Boolean(sheet.isPreliminary)}
        onChange={() => editSheet((current) => ({ ...current, isPreliminary: !current.isPreliminary }))}
      />
      <ToggleSwitch
        label={t('callSheet.blocks.redact', 'Hide phone numbers')}
        checked={Boolean(sheet.redactPersonalData)}
        onChange={() =>
          editSheet((current) => ({ ...current, redactPersonalData: !current.redactPersonalData }))
        }
      />
    </div>
  )
}
