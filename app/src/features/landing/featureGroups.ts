import {
  BatteryFull,
  Cable,
  CalendarDays,
  Camera,
  Car,
  ChartNoAxesColumn,
  ClipboardCheck,
  Clock,
  FileDown,
  FileText,
  GitCompare,
  HardDriveDownload,
  Lightbulb,
  LockKeyhole,
  type LucideIcon,
  PackageCheck,
  PenLine,
  Plane,
  ReceiptEuro,
  ScrollText,
  Send,
  TriangleAlert,
  Users,
  WandSparkles,
  Wrench,
} from 'lucide-react'

/** A feature's texts stand in the dictionary below `landing.groups.<group>.items.<id>`, and here in English. */
export interface FeatureItem {
  id: string
  icon: LucideIcon
  /** The page where a stranger can try it at once. */
  to?: string
  title: string
  desc: string
}

interface FeatureGroup {
  id: string
  eyebrow: string
  title: string
  subtitle: string
  /** Says what the picture of the group shows. */
  picture?: string
  items: readonly FeatureItem[]
}

/** What Kelvora does, in the order of a production. Only what works today. */
export const featureGroups: readonly FeatureGroup[] = [
  {
    id: 'power',
    eyebrow: 'Packages and power',
    title: 'Will the batteries last?',
    subtitle: 'Choose what hangs on the camera. Draw, runtime and the number of batteries stand beside it.',
    picture: 'The draw of A Cam, its runtime and how many batteries a day takes',
    items: [
      {
        id: 'limits',
        icon: TriangleAlert,
        title: 'Seen at the desk',
        desc: 'A battery near its limit shows now, not in the first take.',
      },
      {
        id: 'fit',
        icon: Cable,
        title: 'What fits what',
        desc: 'Plates, ports and cables are checked against each other.',
      },
      {
        id: 'calculator',
        icon: BatteryFull,
        to: '/tools/power-calculator',
        title: 'Try the power calculator',
        desc: 'It needs no project.',
      },
    ],
  },
  {
    id: 'list',
    eyebrow: 'Gear list',
    title: 'Type it as you call it out',
    subtitle: '“2 V-Mount”, Enter. The list counts, sorts and knows who brings what.',
    picture: 'Cameras, lenses and lens control on a gear list',
    items: [
      {
        id: 'pdf',
        icon: FileDown,
        title: 'A PDF to pick from',
        desc: 'In the order in which a rental house packs.',
      },
      {
        id: 'changes',
        icon: GitCompare,
        title: 'What changed',
        desc: 'New, changed and canceled rows are marked since the last PDF.',
      },
      {
        id: 'rules',
        icon: WandSparkles,
        title: 'Nothing forgotten',
        desc: 'Your own rules add cables, cards and batteries.',
      },
    ],
  },
  {
    id: 'days',
    eyebrow: 'Shooting days',
    title: 'One sheet, and everybody knows',
    subtitle: 'When, where, which hospital, whom to ring. Filled in from the schedule.',
    picture: 'A call sheet with call times and places',
    items: [
      {
        id: 'calls',
        icon: Clock,
        title: 'Call times by department',
        desc: 'With cast, scenes, weather and the way there.',
      },
      {
        id: 'calendar',
        icon: CalendarDays,
        title: 'In your calendar',
        desc: 'Prep, shooting and return days, also as a feed.',
      },
      {
        id: 'road',
        icon: Car,
        title: 'On the road',
        desc: 'Driving mode says when to leave, and for where.',
      },
    ],
  },
  {
    id: 'plan',
    eyebrow: 'Preproduction',
    title: 'From the scene to the lamp',
    subtitle: 'Script, shots, schedule and floor plan are one thing, so a change arrives everywhere.',
    picture: 'A floor plan with cameras, lamps and what each lens sees',
    items: [
      {
        id: 'script',
        icon: ScrollText,
        title: 'Your script',
        desc: 'Scenes, cast and places are read from it.',
      },
      {
        id: 'lens',
        icon: Camera,
        title: 'What the camera sees',
        desc: 'Angles follow the lens that you chose.',
      },
      {
        id: 'lamps',
        icon: Lightbulb,
        title: 'Lamps on the plan',
        desc: 'One press puts them on the gear list, too.',
      },
    ],
  },
  {
    id: 'hours',
    eyebrow: 'People and hours',
    title: 'What was promised, what was worked',
    subtitle: 'A day takes two times. Overtime, night and travel are worked out from the agreement.',
    picture: 'Working days with their hours and overtime',
    items: [
      {
        id: 'crew',
        icon: Users,
        title: 'Crew by day',
        desc: 'Who is there, who is away, who is asked.',
      },
      {
        id: 'contracts',
        icon: PenLine,
        title: 'Contracts',
        desc: 'Signed on the phone, kept with the project.',
      },
      {
        id: 'timesheet',
        icon: Send,
        title: 'Handed in',
        desc: 'The week goes to production as a timesheet.',
      },
    ],
  },
  {
    id: 'gear',
    eyebrow: 'Rental and own gear',
    title: 'Where is the third monitor?',
    subtitle: 'Every piece with its serial number, its job and the day it comes back.',
    picture: 'Own gear with the job that each piece is on',
    items: [
      {
        id: 'return',
        icon: PackageCheck,
        title: 'All back?',
        desc: 'The return list is ticked off piece by piece, and remembers what is missing.',
      },
      {
        id: 'care',
        icon: Wrench,
        title: 'In good order',
        desc: 'Condition, value and the next service of each piece.',
      },
      {
        id: 'customs',
        icon: Plane,
        title: 'Through customs',
        desc: 'The list for an ATA Carnet, with values and weights.',
      },
    ],
  },
  {
    id: 'money',
    eyebrow: 'Money',
    title: 'From the plan to the invoice',
    subtitle: 'Budget and invoices take their lines from what you planned and worked.',
    picture: 'The budget of a project with its lines and sum',
    items: [
      {
        id: 'spent',
        icon: ReceiptEuro,
        title: 'Planned and spent',
        desc: 'What was paid stands beside what was meant to be.',
      },
      {
        id: 'invoices',
        icon: FileText,
        title: 'Invoices from hours',
        desc: 'Choose the days of a timesheet. Offices get it as an e-invoice.',
      },
      {
        id: 'overview',
        icon: ChartNoAxesColumn,
        title: 'All productions',
        desc: 'Costs and rentals of all projects on one page.',
      },
    ],
  },
  {
    id: 'offline',
    eyebrow: 'Offline and private',
    title: 'No network in the basement? Go on working',
    subtitle:
      'All of it works there, on a phone and on a laptop. An account is for people who want the same projects on several devices, or share them.',
    items: [
      {
        id: 'instant',
        icon: ClipboardCheck,
        title: 'Nothing waits',
        desc: 'Lists, power, call sheets and PDFs are made on your device.',
      },
      {
        id: 'yours',
        icon: LockKeyhole,
        title: 'Yours',
        desc: 'Without an account your projects stay on this device.',
      },
      {
        id: 'backup',
        icon: HardDriveDownload,
        title: 'Taken along',
        desc: 'One file holds all you have, for the next device.',
      },
    ],
  },
]
