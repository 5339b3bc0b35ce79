/**
 * The `type` of a `CarTag`. Tags of a certification and of the online shop (`shop`) are created by the user. The shop also
 * has default tags (`shopDefault`).
 */
export const TagType = { certification: 'JGRZ', shop: 'SPB', shopDefault: 'XCB' } as const
