import type { Project } from '@/types'

const crew = (sheet: number) =>
  Array.from({ length: 60 }, (_, index) => ({
    id: `crew-${sheet}-${index}`,
    name: `Crew Member ${index}`,
    role: 'Camera Assistant',
    phone: '+49 30 1234567',
    email: `crew${index}@example.com`,
    status: 'confirmed' as const,
    callTime: '06:45',
    wrapTime: '18:00',
    isTemporary: false,
  }))

/** What a project holds near the end of a long shoot. */
export const longShoot = (): Pick<Project, 'callSheets' | 'cameraLogs'> => ({
  callSheets: Array.from({ length: 40 }, (_, index) => ({
    id: `sheet-${index}`,
    title: `Day ${index + 1}`,
    snapshot: { crew: crew(index), locations: [], hotels: [], vehicles: [], gearList: [] },
  })),
  cameraLogs: Array.from({ length: 2000 }, (_, index) => ({
    id: `take-${index}`,
    createdAt: '2027-03-01T09:30:00.000Z',
    date: '2027-03-01',
    camera: 'A',
    roll: `A${String(1 + Math.floor(index / 40)).padStart(3, '0')}`,
    scene: String(1 + Math.floor(index / 12)),
    slate: String(index),
    take: String(1 + (index % 12)),
    lens: '32 mm',
    tStop: '2.8',
    frameRate: '24',
    shutter: '180°',
    iso: '800',
    whiteBalance: '5600 K',
    notes: 'Focus late on the turn',
  })),
})
