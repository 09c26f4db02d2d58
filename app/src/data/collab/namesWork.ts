import { nameKey } from '@/shared/utils/shape'
import { crewRolesByDepartment } from './crewRoles'

const usualRoles = new Set(Object.values(crewRolesByDepartment).flat(2).map(nameKey))
/** Words for people alone: a "Leiter" is a ladder, too, a "cutter" a flag and a "pilot" a stabilizer. */
const peopleWords = [
  /(mann|frau|assistent|assistenz|assistant|operator|beleuchter|tonmeister|techniker|regisseur|requisiteur)([:*]?in)?$/,
  /(fotograf|videograf|kostümbildner|maskenbildner|szenenbildner|aufnahmeleiter|produktionsleiter)([:*]?in)?$/,
  /(photographer|videographer|recordist|wrangler|stylist|focus puller|clapper loader|drone pilot|drohnenpilot)([:*]?in)?$/,
  /^(dop|dp|([12](\.|st|nd)?|first|second) (ac|ad))$/,
  // Their days and fees, whoever it is: "Drehtag", "Tagesgage 2nd AC".
  /^((tages)?gagen?|(dreh|arbeits|vorbereitungs)tage?|(shooting|working|prep) days?|day rates?)(\s|$)/,
]

/** What follows is what somebody brings, or for how long: "Kameramann mit Kamera", "DoP, 2 days". */
const addition = /\s*[,(+&\n]|\s(?:mit|inkl\.?|inklusive|samt|und|with|incl\.?|including|and)\s/

/** Whether a text is what somebody does on set, as people write it: "2. Kameraassistentin". Gear is none. */
export function namesPerson(text: string): boolean {
  const role = nameKey(text)
  const [person = ''] = role.split(addition)
  return usualRoles.has(role) || peopleWords.some((words) => words.test(person))
}
