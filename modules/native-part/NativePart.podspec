require 'json'

package = JSON.parse(File.read(File.join(__dir__, 'package.json')))

Pod::Spec.new do |s|
  s.name         = 'NativePart'
  s.version      = package['version']
  s.summary      = package['description']
  s.homepage     = 'https://www.quillmarsh.test'
  s.license      = 'Proprietary'
  s.author       = 'Lumora'
  s.source       = { :path => '.' }
  s.platform     = :ios, '16.4'
  s.source_files = 'ios/**/*.{h,m,mm,swift}'

  install_modules_dependencies(s)
end
