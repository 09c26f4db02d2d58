/*
 * Picks the message of a warning by its id and hands t a translation key with an English text.
 * Severity plays no part in the wording. The switch has no default, so under strict null checks
 * TypeScript reports a WarningId that is added without a case here.
 */
import type { Translate } from '@/i18n'
import type { BriefWarning } from './briefWarnings'

export function warningText({ id, vars }: BriefWarning, t: Translate): string {
  switch (id) {
    case 'indoorDay':
      return t('callSheets.brief.warnings.indoorDay', 'Indoors all day')
    case 'thunderstorm':
      return t('callSheets.brief.warnings.thunderstorm', 'Thunderstorms')
    case 'snowGear':
      return t('callSheets.brief.warnings.snowGear', 'Snow: warm boots, covers for the gear')
    case 'rainGear':
      return t('callSheets.brief.warnings.rainGear', 'Rain gear')
    case 'iceRisk':
      return t('callSheets.brief.warnings.iceRisk', 'Ice on the roads')
    case 'coldGear':
      return t('callSheets.brief.warnings.coldGear', 'Dress warmly')
    case 'sunProtection':
      return t('callSheets.brief.warnings.sunProtection', 'Sunscreen, hat, water')
    case 'strongWind':
      return t('callSheets.brief.warnings.strongWind', 'Strong wind')
    case 'fog':
      return t('callSheets.brief.warnings.fog', 'Fog')
    case 'breakfastAfterCall':
      // The names in braces must match the keys of vars that buildBreakfastWarnings sets.
      return t('callSheets.brief.warnings.breakfastAfterCall', 'Breakfast from {start}, call at {call}', vars)
    case 'breakfastTight':
      // For breakfast at 06:30 and a call at 07:00, minutes is 30.
      return t(
        'callSheets.brief.warnings.breakfastTight',
        '{minutes} min from breakfast ({start}) to the call',
        vars,
      )
    case 'rubberBoots':
      return t('callSheets.brief.warnings.rubberBoots', 'Rubber boots')
    case 'hikingBoots':
      return t('callSheets.brief.warnings.hikingBoots', 'Hiking boots')
  }
}
