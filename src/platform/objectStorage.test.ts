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

test('the signature is that of the published example', () => {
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

test.each([
  ['a lost answer and a broken server are tried again', [new Error('lost'), 503, 200], undefined],
  ['after two more tries it fails', [500, 502, 503], 'The upload failed: 503'],
  ['a refusal is final', [403], 'The upload failed: 403'],
])('%s', async (_, answers, failure) => {
  const upload = jest.spyOn(files, 'upload').mockReset();
  for (const answer of answers) {
    upload.mockImplementationOnce(async () => {
      if (answer instanceof Error) {
        throw answer;
      }
      return answer;
    });
  }

  const outcome = uploadObject(token, '/app/caches/1.jpg');
  await (failure ? expect(outcome).rejects.toThrow(failure) : outcome);

  expect(upload).toHaveBeenCalledTimes(answers.length);
  expect(upload.mock.calls[0]?.[1]).toBe('https://pictures.storage.example/a%20b/1.jpg');
});
