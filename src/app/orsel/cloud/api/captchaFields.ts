/** What the captcha page gives for a solved captcha. Its versions differ in how they write names. */
export type CaptchaResult = Partial<
  Record<
    | 'lot_number'
    | 'captcha_output'
    | 'pass_token'
    | 'gen_time'
    | 'lotNumber'
    | 'captchaOutput'
    | 'passToken'
    | 'genTime',
    string
  >
>;

/** The same as the back end takes it. */
export const toCaptchaFields = (result: CaptchaResult = {}) => ({
  lotNumber: result.lot_number ?? result.lotNumber ?? '',
  captchaOutput: result.captcha_output ?? result.captchaOutput ?? '',
  passToken: result.pass_token ?? result.passToken ?? '',
  genTime: result.gen_time ?? result.genTime ?? '',
});
