export interface ListingFieldOption {
  code: number
  name: string
}

const option = (code: number, name: string): ListingFieldOption => ({ code, name })
/** Creates a field with its label for the user and the codes that the listing platform accepts. */
const createField = <Field extends string>(field: Field, label: string, codes: ListingFieldOption[]) => ({
  field,
  label,
  codes,
})

/** The fields that the user must fill in before a car is published on the listing platform. */
export const listingFields = [
  createField('useType', '用途', [option(1, '家用'), option(3, '单位用车')]),
  createField('csid', '在库状态', [
    option(100, '在厅'),
    option(105, '在途'),
    option(110, '整备'),
    option(115, '在售'),
  ]),
  createField('registration', '登记证', [option(1, '齐全'), option(2, '补办中'), option(0, '丢失')]),
  createField('invoice', '购车发票', [option(1, '齐全'), option(2, '补办中'), option(0, '丢失')]),
  createField('keepState', '保养记录', [
    option(10, '4s店定期保养'),
    option(20, '非4s店定期保养'),
    option(0, '无定期保养'),
  ]),
  createField('buyType', '收购方式', [option(1, '全款'), option(2, '贷款')]),
  createField('buyFrom', '车辆来源', [
    option(0, '收购'),
    option(1, '寄卖'),
    option(2, '置换'),
    option(10, '其他'),
  ]),
  createField('outerState', '外观成色', [
    option(1, '极新'),
    option(5, '较新'),
    option(15, '一般'),
    option(20, '较差'),
  ]),
  createField('actionState', '车辆状况', [
    option(1, '无事故'),
    option(2, '有轻微剐蹭'),
    option(3, '有过大修'),
  ]),
  createField('innerColor', '内饰颜色', [option(1, '深色'), option(5, '浅色')]),
  createField('innerState', '内饰状况', [option(1, '完好'), option(5, '有破损')]),
  createField('isContainFee', '是否含过户费', [option(0, '否'), option(1, '是')]),
]

export type ListingField = (typeof listingFields)[number]['field']
