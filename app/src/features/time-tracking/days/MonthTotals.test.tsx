import { dayNumber } from '@common/wallTime'
import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { MonthTotals } from './MonthTotals'

it('tells somebody with two roles in a project on the phone, too, whose hours these are', () => {
  const sheets = ['Focus puller', 'Playback operator'].map((role) => ({ id: role, name: 'Hafenlicht', role }))
  const [sheet = expect.fail()] = sheets
  const totals = { all: 0, pay: 0, days: 0, hours: 0, overtime: 0, perDiem: 0 }
  render(<MonthTotals {...{ sheet, sheets, totals }} day={dayNumber('2026-11-03')} />)
  expect(screen.getByText('Hafenlicht, Focus puller, November')).toBeTruthy()
})
