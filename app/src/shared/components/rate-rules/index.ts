export { HoursFields, OtherFields, OvertimeTiers, SurchargeFields, TravelRules } from './RuleFields'
export { type RateRulesForm, useRateRulesForm } from './useRateRulesForm'
