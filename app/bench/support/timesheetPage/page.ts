/// <reference types="vite/client" />

import { toDay } from '@common/wallTime'
import { buildTimesheetPdfBlob, type TimesheetData, usualOptions } from '@/data/pdf/timesheet'
import { computeProjectEntries, findBuiltInAgreement, isComputed } from '@/data/time-tracking'
import { askWorker } from '../askWorker'

const sheet = {
  id: 's',
  name: 'Kaltes Ufer',
  country: 'DE',
  agreementId: 'tv-ffs-2025',
  rate: { amount: 480 },
}
/** 1 January 2026. */
const firstDay = 20_454
const days = Array.from({ length: 31 }, (_, index) => ({
  id: `d${index}`,
  timesheetProjectId: 's',
  date: toDay(firstDay + index),
  callTime: index % 3 ? '08:00' : '14:00',
  wrapTime: index % 3 ? '19:45' : '01:15',
  pauseMinutes: 45,
  notes: 'Harbor wall, night',
}))
const data: TimesheetData = {
  sheet,
  agreement: findBuiltInAgreement('tv-ffs-2025') ?? null,
  entries: computeProjectEntries([sheet], days).filter(isComputed),
  employeeName: 'Mira Vehling',
  options: { ...usualOptions, includeCosts: true, includeSignature: true },
  expenses: [],
}

async function wholeExport(): Promise<number> {
  const start = performance.now()
  await buildTimesheetPdfBlob(data, { locale: 'en', isMonth: true })
  return performance.now() - start
}

function generatorAlone(): Promise<number> {
  const worker = new Worker(new URL('./generatorAlone.worker.ts', import.meta.url), { type: 'module' })
  return askWorker(worker, data)
}

Object.assign(window, { wholeExport, generatorAlone })
