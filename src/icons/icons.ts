/**
 * The icons of the app, as SVG paths in a square of 24 × 24. `AppIcon` draws them in the color of the surrounding
 * text.
 */
export const icons = {
  back: 'M15 5l-7 7 7 7',
  forward: 'M9 5l7 7-7 7',
  down: 'M6 9l6 6 6-6',
  up: 'M6 15l6-6 6 6',
  close: 'M6 6l12 12M18 6L6 18',
  add: 'M12 5v14M5 12h14',
  search: 'M11 4a7 7 0 1 0 0 14 7 7 0 0 0 0-14zM16.5 16.5L20 20',
  share: 'M14 5l6 5.5-6 5.5v-3.5c-5 0-8 1.500-10 5 .5-6 4-9 10-9.500z',
  menu: 'M5 7h14M5 12h14M5 17h14',
  more: 'M6 12h.01M12 12h.01M18 12h.01',
  check: 'M5 12.500l4.500 4.500L19 7.500',
  phone:
    'M6 4h3l1.500 4-2 1.500a11 11 0 0 0 6 6l1.500-2 4 1.500v3a2 2 0 0 1-2 2C10.500 20 4 13.500 4 6a2 2 0 0 1 2-2z',
  camera: 'M4 8h3.500L9 5.500h6L16.500 8H20v11H4zM12 10a3.200 3.200 0 1 0 0 6.400 3.200 3.200 0 0 0 0-6.400z',
  scan: 'M4 8V4h4M16 4h4v4M20 16v4h-4M8 20H4v-4M4 12h16',
  download: 'M12 4v11M7.500 10.500L12 15l4.500-4.500M5 19.500h14',
  edit: 'M5 19h3.500L18.500 9 15 5.500 5 15.500zM13 7.500l3.500 3.500',
  delete: 'M5 7h14M9 7V4.500h6V7M7 7l1 13h8l1-13M10.500 10.500v6M13.500 10.500v6',
  filter: 'M4 5h16l-6 7.500V19l-4-2v-4.500z',
  calendar: 'M5 6h14v14H5zM5 10.500h14M9 4v4M15 4v4',
  place:
    'M12 21c-4-4.500-6.500-7.500-6.500-11a6.500 6.500 0 0 1 13 0c0 3.500-2.500 6.500-6.500 11zM12 7.500a2.500 2.500 0 1 0 0 5 2.500 2.500 0 0 0 0-5z',
  copy: 'M8 8h11v12H8zM5 16V4h11',
  eye: 'M2.500 12c5-8 14-8 19 0-5 8-14 8-19 0zM12 9.200a2.800 2.800 0 1 0 0 5.600 2.800 2.800 0 0 0 0-5.600z',
  refresh: 'M18.500 9.500a7 7 0 1 0 .5 4.500M19 4.500v5h-5',
  play: 'M8 5l11 7-11 7z',
  home: 'M4 11l8-7 8 7v9h-5.500v-6h-5v6H4z',
  tools: 'M4.500 4.500h6v6h-6zM13.500 4.500h6v6h-6zM4.500 13.500h6v6h-6zM13.500 13.500h6v6h-6z',
  message: 'M4 5h16v12H10l-4.500 3.500V17H4zM8 9.500h8M8 13h5',
  info: 'M12 3.500a8.500 8.500 0 1 0 0 17 8.500 8.500 0 0 0 0-17zM12 11v5.500M12 7.500h.01',
} as const

export type IconName = keyof typeof icons
