import { craftOf, departmentOf } from '@/data/call-sheets/departments'
import type { Locale, Translate } from '@/i18n'

/** Departments in the order of filters, role lists and papers. The keys are stored in contacts and crews. */
export const CREW_DEPARTMENT_ORDER = [
  'camera',
  'grip',
  'light',
  'sound',
  'production',
  'art',
  'hmu',
  'post',
] as const

export type CrewDepartment = (typeof CREW_DEPARTMENT_ORDER)[number]

/** A role in English and in German, and what else people call whoever has it. */
type RoleNames = readonly [english: string, german: string, ...others: string[]]

/** The usual roles of each department. */
export const crewRolesByDepartment: Readonly<Record<CrewDepartment, readonly RoleNames[]>> = {
  camera: [
    [
      'Director of photography',
      'Kamera (DoP)',
      'DP',
      'Cinematographer',
      'Kameramann',
      'Kamerafrau',
      'Bildgestalter',
    ],
    ['Camera operator', 'Operator', 'Schwenker'],
    ['1st AC', '1. Kameraassistenz', 'Focus puller', 'First AC', '1. Kameraassistent', 'Kameraassistent'],
    ['2nd AC', '2. Kameraassistenz', 'Clapper loader', 'Second AC', '2. Kameraassistent', 'Kameraassistent'],
    ['DIT', 'DIT'],
    ['Video operator', 'Video-Operator'],
    ['Steadicam operator', 'Steadicam-Operator'],
    ['Drone operator', 'Drohnen-Operator'],
    ['Camera trainee', 'Kamera-Praktikum'],
    ['Still photographer', 'Standfotografie', 'Fotograf'],
  ],
  grip: [
    ['Key grip', 'Key Grip'],
    ['Best boy grip', 'Best Boy Grip'],
    ['Dolly grip', 'Dolly Grip'],
    ['Grip', 'Kamerabühne'],
  ],
  light: [
    ['Gaffer', 'Oberbeleuchtung', 'Oberbeleuchter'],
    ['Best boy', 'Best Boy'],
    ['Electrician', 'Beleuchtung', 'Beleuchter', 'Spark'],
    ['Rigging gaffer', 'Rigging Gaffer'],
    ['Lighting desk operator', 'Lichtpult'],
  ],
  sound: [
    ['Sound mixer', 'Tonmeister', 'Sound recordist'],
    ['Boom operator', 'Tonassistenz', 'Tonassistent', 'Tonangler'],
  ],
  production: [
    ['Director', 'Regie', 'Regisseur'],
    ['1st AD', '1. Regieassistenz', 'First assistant director', 'Regieassistent'],
    ['2nd AD', '2. Regieassistenz'],
    ['Script supervisor', 'Script/Continuity'],
    ['Producer', 'Produzent'],
    ['Line producer', 'Herstellungsleitung', 'Herstellungsleiter'],
    ['Production manager', 'Produktionsleitung', 'Produktionsleiter', 'UPM', 'Unit production manager'],
    ['Production coordinator', 'Produktionskoordination'],
    ['Location manager', 'Motivaufnahmeleitung', 'Aufnahmeleiter'],
    ['Set manager', 'Set-Aufnahmeleitung', 'Aufnahmeleiter'],
    ['Runner', 'Set Runner'],
    ['Driver', 'Fahrer'],
    ['Set medic', 'Set-Sanitäter'],
    ['Caterer', 'Catering'],
  ],
  art: [
    ['Production designer', 'Szenenbild', 'Szenenbildner'],
    ['Art director', 'Art Direction'],
    ['Set decorator', 'Außenrequisite'],
    ['Props', 'Innenrequisite', 'Requisiteur'],
    ['Construction', 'Baubühne'],
  ],
  hmu: [
    ['Make-up artist', 'Maskenbild', 'Maskenbildner', 'Visagist'],
    ['Hair stylist', 'Hairstyling'],
    ['Costume designer', 'Kostümbild', 'Kostümbildner'],
    ['Wardrobe', 'Garderobe', 'Garderobier'],
  ],
  post: [
    ['Editor', 'Schnitt', 'Filmeditor', 'Cutter'],
    ['Assistant editor', 'Schnittassistenz'],
    ['Colorist', 'Colorgrading'],
    ['Sound designer', 'Sounddesign'],
    ['VFX supervisor', 'VFX-Supervisor'],
  ],
}

/** Other words for roles and departments, as older data, other programs and people write them. */
export const CREW_ROLE_ALIASES: Readonly<Record<CrewDepartment, readonly string[]>> = {
  camera: [
    'camera',
    'kamera',
    'dop',
    'dp',
    'cinematographer',
    'bildgestaltung',
    'focus puller',
    'first ac',
    'second ac',
    'clapper loader',
    'loader',
    'schärfe',
    'kameramann',
    'kamerafrau',
    'data wrangler',
    'materialassistenz',
    'vtr',
    'gimbal operator',
    'gimbal',
    'steadicam',
    'photographer',
    'fotograf',
    'kameraassistenz',
    'kameraassistent',
    'kameraassistentin',
    'camera assistant',
    'digital imaging technician',
    'schwenker',
    'schwenkerin',
    'fotografin',
    'videographer',
    'drohnenpilot',
    'drohnenpilotin',
    'making of',
    'steadicamoperator',
    'steadicamoperatorin',
    'datenmanager',
    'datenmanagerin',
  ],
  grip: [
    'dolly',
    'crane',
    'kran',
    'kamerabühne',
    'bühne',
    'bühnenmann',
    'kranführer',
    'kranoperator',
    'head technician',
  ],
  light: [
    'light',
    'lighting',
    'licht',
    'electric',
    'spark',
    'oberbeleuchter',
    'beleuchter',
    'beleuchterin',
    'genny operator',
    'generator operator',
    'lichttechnik',
    'rigger',
    'lamp operator',
    'board operator',
    'aggregatfahrer',
  ],
  sound: [
    'ton',
    'audio',
    'sound recordist',
    'tonmann',
    'tontechnik',
    'tonassistent',
    'originalton',
    'playback operator',
  ],
  production: [
    'produktion',
    'direction',
    'regieassistenz',
    'assistant director',
    'continuity',
    'script',
    'locations',
    'aufnahmeleitung',
    'producerin',
    'produzentin',
    'unit manager',
    'production assistant',
    'accountant',
    'transport',
    'catering',
    'casting',
    'safety',
    'medic',
    'executive producer',
    'regisseur',
    'set al',
    'al',
    'pa',
    'setrunner',
    'setrunnerin',
    'skript',
    'filmgeschäftsführung',
    'koch',
    'köchin',
    'ersthelfer',
    'ersthelferin',
    'kinderbetreuung',
    'kinderbetreuer',
    'kinderbetreuerin',
    'blocker',
    'caster',
    'casterin',
    'setarzt',
    'setärztin',
    'autor',
    'autorin',
    'drehbuchautor',
    'drehbuchautorin',
  ],
  art: [
    'art department',
    'ausstattung',
    'requisite',
    'set dresser',
    'set dressing',
    'scenic',
    'property master',
    'bühnenbild',
    'bühnenbildner',
    'bühnenbildnerin',
    'food stylist',
    'sfx',
    'pyrotechnik',
  ],
  hmu: [
    'hmu & costume',
    'hair & make-up',
    'make-up',
    'makeup',
    'maske',
    'kostüm',
    'costume',
    'stylist',
    'hair',
    'mua',
    'haare',
    'friseur',
    'friseurin',
    'stylistin',
    'gewandmeister',
    'gewandmeisterin',
  ],
  post: [
    'post production',
    'postproduktion',
    'cutter',
    'cutterin',
    'editorin',
    'filmeditor',
    'filmeditorin',
    'schnittassistent',
    'schnittassistentin',
    'colourist',
    'coloristin',
    'grading',
    'vfx',
    'editing',
    'tonmischung',
    'farbkorrektur',
    'compositor',
    'motion designer',
    'postproduction',
    'composer',
    'komponist',
    'komponistin',
  ],
}

/** Which of these departments a line of the call sheet belongs to. "other" names none. */
const ofCallSheet: Readonly<Record<string, CrewDepartment>> = {
  direction: 'production',
  camera: 'camera',
  light: 'light',
  sound: 'sound',
  art: 'art',
  costume: 'hmu',
  location: 'production',
  production: 'production',
}

/** No call sheet calls these: it would take a "Postproduktionsleiterin" for somebody of the production. */
const afterShoot = /\b(post ?produ|schnitt)/

/** Call sheets know the beginnings of words, such as "Regieassistentin", and call grips together with the light. */
const departmentAsCalled = (role: string): CrewDepartment | undefined => {
  if (afterShoot.test(role)) return 'post'
  const department = ofCallSheet[departmentOf(role)]
  return department === 'light' && craftOf(role) === 'grip' ? 'grip' : department
}

const plain = (text: string) =>
  text
    .toLowerCase()
    .replace(/[^\p{L}\p{N}&]+/gu, ' ')
    .trim()

const departmentByWord = new Map(
  CREW_DEPARTMENT_ORDER.flatMap((department) =>
    [department, ...CREW_ROLE_ALIASES[department], ...crewRolesByDepartment[department].flat()].map(
      (word): [string, CrewDepartment] => [plain(word), department],
    ),
  ),
)
/** The longest first: "sound designer" before "sound". Not everybody who operates something has a camera. */
const words = [...departmentByWord]
  .filter(([word]) => word !== 'operator')
  .sort(([a], [b]) => b.length - a.length)
const known = new Map<string, CrewDepartment | undefined>()

/** The department of a role, or of a department as somebody wrote it; also of "B-cam 1st AC". */
export function roleToDepartment(role: string | null | undefined): CrewDepartment | undefined {
  const text = plain(role ?? '')
  if (!text) return undefined
  if (!known.has(text)) {
    const found =
      departmentByWord.get(text) ??
      words.find(([word]) => ` ${text} `.includes(` ${word} `))?.[1] ??
      departmentAsCalled(text)
    known.set(text, found)
  }
  return known.get(text)
}

const roleNames = Object.values(crewRolesByDepartment).flat()

/** The longest first: "Steadicam operator" before "Operator". */
const namesOfRoles = roleNames
  .flatMap((names) => names.slice(0, 2).map((name) => ({ word: ` ${plain(name)} `, names })))
  .sort((a, b) => b.word.length - a.word.length)

/** What people call one role alone: a "Kameraassistent" may be the first or the second one. */
const rolesByOtherName = new Map(
  roleNames.flatMap((names) =>
    names
      .slice(2)
      .filter((name) => roleNames.filter((others) => others.includes(name)).length === 1)
      .map((name): [string, RoleNames] => [plain(name), names]),
  ),
)

/** A role with all its other names: who looks for a focus puller finds the "1. Kameraassistenz", too. */
export function allNamesOfRole(role: string): string[] {
  const text = plain(role)
  // A "Regisseurin" and a "Regisseur:in" do what a "Regisseur" does.
  const asListed = text.replace(/ ?in$/, '')
  const names =
    rolesByOtherName.get(text) ??
    rolesByOtherName.get(asListed) ??
    namesOfRoles.find(({ word }) => ` ${text} `.includes(word) || ` ${asListed} `.includes(word))?.names ??
    []
  return [role, ...names]
}

export const roleInAllWords = (role: string): string => allNamesOfRole(role).join(', ')

interface Working {
  department?: string
  defaultRole?: string
  role?: string
  roles?: readonly string[]
}

const firstRoleOf = ({ defaultRole, role, roles }: Working) => defaultRole || role || roles?.[0]

/** Where somebody belongs: by the department that they were given, else by their role. */
export const departmentOfPerson = (person: Working): CrewDepartment | undefined =>
  roleToDepartment(person.department) ?? roleToDepartment(firstRoleOf(person))

/** Everywhere that somebody works: where they belong, and the departments of their further roles. */
export function departmentsOfPerson(person: Working): CrewDepartment[] {
  const first = firstRoleOf(person)
  const further = (person.roles ?? []).filter((role) => role !== first).map(roleToDepartment)
  return [...new Set([departmentOfPerson(person), ...further])].filter((found) => found !== undefined)
}

/** The usual roles in the order of their departments; of one department alone where it is named. */
export function rolesToOffer(locale: Locale, department?: CrewDepartment): string[] {
  const departments = department ? [department] : CREW_DEPARTMENT_ORDER
  const language = locale === 'de' ? 1 : 0
  return departments.flatMap((key) => crewRolesByDepartment[key].map((names) => names[language]))
}

export function departmentLabel(t: Translate, department: CrewDepartment): string {
  switch (department) {
    case 'camera':
      return t('contacts.department.camera', 'Camera')
    case 'grip':
      return t('contacts.department.grip', 'Grip')
    case 'light':
      return t('contacts.department.light', 'Light')
    case 'sound':
      return t('contacts.department.sound', 'Sound')
    case 'production':
      return t('contacts.department.production', 'Production')
    case 'art':
      return t('contacts.department.art', 'Art')
    case 'hmu':
      return t('contacts.department.hmu', 'HMU & Costume')
    case 'post':
      return t('contacts.department.post', 'Post Production')
  }
}
