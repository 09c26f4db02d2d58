import { expect, it } from 'vitest'
import { unprintableAmong } from './pdfText'

it('names what a paper would print without some of its letters', () => {
  const printed = ['Łukasz Żółć', 'Çağrı Şahin', 'Γιώργος', 'Дмитро', 'Nguyễn', 'Zoë 🎬', '', undefined]
  const lost = ['محمد عبد الله', 'דוד Film', '東京 Film', 'สมชาย']
  expect(unprintableAmong([...printed, ...lost])).toEqual(lost)
})
