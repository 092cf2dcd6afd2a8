import { files } from './files';
import { signature, uploadObject } from './objectStorage';

const token = {
  securityToken: 'pass',
  accessKeyId: 'id',
  accessKeySecret: 'secret',
  endpoint: 'https://storage.example/',
  bucketName: 'pictures',
  objectName: 'a b/1.jpg',
  url: 'https://pictures.storage.example/a%20b/1.jpg',
};

test('computes the signature of the example in the API documentation of the storage', () => {
  const lines = [
    'PUT',
    'ODBGOERFMDMzQTczRUY3NUE3NzA5QzdFNUYzMDQxNEM=',
    'text/html',
    'Thu, 17 Nov 2005 18:49:58 GMT',
    'x-oss-magic:abracadabra',
    'x-oss-meta-author:foo@bar.com',
    '/oss-example/nelson',
  ];
  expect(signature('OtxrzxIsfpFjA7SwPzILwy8Bw21TLhquhboDYROV', lines)).toBe(
    '26NBxoKdsyly4EDv6inkoDft/yA=',
  );
});

// Columns: title, outcome of each attempt (an error or the HTTP status), message of the final error.
test.each([
  [
    'retries after a lost response and after a server error',
    [new Error('lost'), 503, 200],
    undefined,
  ],
  ['fails after two retries', [500, 502, 503], 'The upload failed: 503'],
  ["doesn't retry after a refusal", [403], 'The upload failed: 403'],
])('%s', async (_, responses, failure) => {
  const upload = jest.spyOn(files, 'upload').mockReset();
  for (const response of responses) {
    upload.mockImplementationOnce(async () => {
      if (response instanceof Error) {
        throw response;
      }
      return response;
    });
  }

  const result = uploadObject(token, '/app/caches/1.jpg');
  await (failure ? expect(result).rejects.toThrow(failure) : result);

  expect(upload).toHaveBeenCalledTimes(responses.length);
  expect(upload.mock.calls[0]?.[1]).toBe('https://pictures.storage.example/a%20b/1.jpg');
});
