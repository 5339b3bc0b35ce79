/** Which example photos the screen `certificateExample` shows. */
export const ExampleType = { businessLicense: 0, idCard: 1 } as const
export type ExampleType = (typeof ExampleType)[keyof typeof ExampleType]
