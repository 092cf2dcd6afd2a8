/*
 * Checks that codes of versions 01 and 02 split into the right fields, and that other texts give
 * null.
 */
import { parseGeneralQRCode } from './generalQRCode';

const device = {
  qrType: '01',
  manufacturerId: 'm',
  deviceClassId: 'c',
  deviceSubclassId: 's',
  deviceModelId: 'k',
  hardwareVersion: 'h',
  firmwareVersion: 'f',
  customDataString: 'x',
  deviceMarkString: 'mcsk',
};

// In the first row `y` is an eighth value, which the parser ignores. In the last, missing parts
// join as empty text, leaving `m`.
test.each([
  ['MOVA$01$m$c$s$k$h$f$x$y', { ...device, magic: 'MOVA', version: '01' }],
  ['MOVA$02$01$m$c$s$k$h$f$x', { ...device, version: '02' }],
  ['MOVA$02$02$x', { qrType: '02', customDataString: 'x' }],
  ['MOVA$01$m', { manufacturerId: 'm', deviceMarkString: 'm' }],
])('parses %s', (text, fields) => {
  expect(parseGeneralQRCode(text)).toMatchObject({ codeString: text, ...fields });
});

test.each(['MOVA', 'MOVA$02$03$x', 'MOVA$03$m', 'MOVAX$01$m', 'XMOVA$01$m', ''])(
  'returns null for "%s"',
  (text) => {
    expect(parseGeneralQRCode(text)).toBeNull();
  },
);
