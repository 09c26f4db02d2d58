import { memo } from 'react'

/** Somebody 1.75 m tall, drawn in mm from between the eyes. */
export const Person = memo(({ id }: { id: string }) => (
  <>
    <defs>
      <linearGradient id={`${id}-skin`} x1="0" y1="0" x2="1" y2=".25">
        <stop offset="0" stopColor="#f0d9c4" />
        <stop offset=".55" stopColor="#bf9a80" />
        <stop offset="1" stopColor="#4b3a31" />
      </linearGradient>
      <linearGradient id={`${id}-coat`} x1="0" y1="0" x2="1" y2=".2">
        <stop offset="0" stopColor="#5d636b" />
        <stop offset="1" stopColor="#22262b" />
      </linearGradient>
    </defs>
    <path fill="#1b1d20" d="M-190 900H-8L-24 1550H-150ZM190 900H8L24 1550H150Z" />
    <path fill="#0f1011" d="M-152 1545H-22V1589H-190ZM152 1545H22V1589H190Z" />
    <path
      fill={`url(#${id}-coat)`}
      d="M-272 960C-282 374-246 280-96 223H102C252 280 289 374 279 960Q0 990-272 960Z"
    />
    <path fill={`url(#${id}-skin)`} d="M-56 62-62 213C-23 272 29 272 66 213L58 62Z" />
    <path fill="#2b2019" d="M-106 93C-132-62-96-161 6-161 107-161 131-52 104 104 86 145-90 145-106 93Z" />
    <path
      fill={`url(#${id}-skin)`}
      d="M-82-31C-87 57-49 133-2 133 45 133 81 62 79-31 60-91 19-104-28-108-54-88-75-62-82-31Z"
    />
    <g fill="none" strokeLinecap="round" strokeLinejoin="round">
      <path stroke="#3a2a20" strokeWidth="6.8" d="M-59-25Q-39-37-18-27M19-27Q39-37 58-23" />
      <path stroke="#7a5a48" strokeWidth="5.2" d="M0 4-10 44 6 48M-25 80Q0 90 27 79" />
    </g>
    <ellipse cx="-37" rx="11" ry="6.4" fill="#201610" />
    <ellipse cx="37" rx="11" ry="6.4" fill="#201610" />
  </>
))
