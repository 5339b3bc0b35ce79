/** The `type` of a `CarTag`: for the certification by the institution, or for the online shop. */
export const TagType = { certification: 'JGRZ', shop: 'SPB', shopDefault: 'XCB' } as const
