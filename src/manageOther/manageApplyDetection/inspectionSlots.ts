import type { PhotoSlot } from '@/common/api/types/configManage'

/** Creates one required photo slot for each entry of `names`. The key is the code of the slot, the value its name. */
const createSlots = (typeCode: string, names: Record<string, string>): PhotoSlot[] =>
  Object.entries(names).map(([code, name]) => ({ code, name, typeCode, formCode: 'vehicle', required: 1 }))

/** The photos of documents that the inspectors need. */
export const documentSlots = createSlots('driving_license', {
  driving_license_front: '行驶证正本',
  driving_license_back: '行驶证副本',
  registration_certificate_1: '登记证书1页',
  registration_certificate_2: '登记证书2页',
})

/** The slot for all other pages of the registration certificate. It can contain several photos. */
export const extraPagesSlot = {
  fileCode: 'registration_certificate_attach',
  formCode: 'vehicle',
  typeCode: 'driving_license',
}

/** The photos of the car that the inspectors need, in the order in which the user walks around the car. */
export const carSlots = createSlots('vehicle', {
  left_anterior_45: '左前45度',
  central_control_steering: '中控与方向盘',
  instrumentpanel: '仪表盘(发动中)',
  driving_left: '驾驶位左侧',
  left_front_door_inside: '左前门内侧',
  back_left: '后排左侧',
  left_car_body: '左侧车身',
  trunk_whole: '后备箱整体',
  trunk_baseboard: '后备箱底板',
  right_back_45: '右后45度',
  right_car_body: '右侧车身',
  back_right: '后排右侧',
  copilot_right: '副驾驶右侧',
  factory_nameplate: '出厂铭牌',
  engine_whole: '发动机整体',
  engine_room_right: '发动机机舱右侧',
  engine_room_left: '发动机机舱左侧',
  wheel_hub: '轮毂',
})
