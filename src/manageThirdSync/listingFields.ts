/** The fields that the listing platform requires for a car: name, label, and each code followed by its text. */
const fieldTable = [
  ['useType', '用途', [1, '家用', 3, '单位用车']],
  ['csid', '在库状态', [100, '在厅', 105, '在途', 110, '整备', 115, '在售']],
  ['registration', '登记证', [1, '齐全', 2, '补办中', 0, '丢失']],
  ['invoice', '购车发票', [1, '齐全', 2, '补办中', 0, '丢失']],
  ['keepState', '保养记录', [10, '4s店定期保养', 20, '非4s店定期保养', 0, '无定期保养']],
  ['buyType', '收购方式', [1, '全款', 2, '贷款']],
  ['buyFrom', '车辆来源', [0, '收购', 1, '寄卖', 2, '置换', 10, '其他']],
  ['outerState', '外观成色', [1, '极新', 5, '较新', 15, '一般', 20, '较差']],
  ['actionState', '车辆状况', [1, '无事故', 2, '有轻微剐蹭', 3, '有过大修']],
  ['innerColor', '内饰颜色', [1, '深色', 5, '浅色']],
  ['innerState', '内饰状况', [1, '完好', 5, '有破损']],
  ['isContainFee', '是否含过户费', [0, '否', 1, '是']],
] as const

export type ListingField = (typeof fieldTable)[number][0]

export interface ListingFieldOption {
  code: number
  name: string
}

export const listingFields = fieldTable.map(([field, label, codesAndNames]) => ({
  field,
  label,
  codes: codesAndNames.flatMap((code, index): ListingFieldOption[] =>
    typeof code === 'number' ? [{ code, name: String(codesAndNames[index + 1]) }] : [],
  ),
}))
